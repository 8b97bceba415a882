import { copyFile, mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { expect, onTestFinished, test, vi } from 'vitest'
import { exportJobKind } from '#common/jobs/export_job.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { readArchivedText } from '#core/import/archive/archived_file.ts'
import { openArchive } from '#core/import/archive/open_archive.ts'
import { openImportDevice } from '#core/import/test_import.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { openBrowser } from './person.ts'

const markup = '<img src=x onerror="document.title=1">'

/**
 * Exports a diary with an entry for each day of a year and opens the exported web page in a browser. The first entries have the
 * given bodies.
 */
async function openExported(
  bodies: readonly (readonly object[])[],
  dayOf = (n: number) => CalendarDay.of(2023, 1, 1 + n),
) {
  const home = await openImportDevice()
  const diaries = Array.from({ length: 365 }, (_, n) => {
    const body = bodies[n] ?? [{ insert: `Day ${n}\n` }]
    const date = dayOf(n)
    return rowOf.diary(`${n}`, { event: JSON.stringify(body), date, time: date as number as Instant })
  })
  home.db.add({ diaries, rels: [rowOf.rel('0#sea')], tags: [rowOf.tag('sea')] })
  home.api.export.startHtml({
    startDate: CalendarDay.of(2023, 1, 1),
    endDate: CalendarDay.of(2023, 12, 31),
    orderDesc: false,
    filterTagIds: [],
  })
  const job = () =>
    home.locator
      .get(Jobs)
      .list()
      .find(({ kind }) => kind === exportJobKind.name)
  await vi.waitUntil(() => job()?.status === 'done')
  const folder = await testFolder()
  const { path = '' } = (job()?.result ?? {}) as { path?: string }
  const { files, close } = await openArchive(path, '')
  for (const file of files) {
    await mkdir(dirname(join(folder, file.path)), { recursive: true })
    await writeFile(join(folder, file.path), await readArchivedText(file))
  }
  await close()
  const page = await (await openBrowser()).newPage()
  onTestFinished(() => page.close())
  await page.goto(`file://${join(folder, 'index.html')}`)
  return page
}

test('exported pages work from a folder, link to every month and tag, and show hostile markup as text', async () => {
  const page = await openExported([
    [{ insert: `${markup}\n` }],
    [{ insert: 'bad', attributes: { link: 'javascript:document.title=1' } }, { insert: '\n' }],
    [{ insert: { 'super-link': '{"url":"https://[","title":"A page"}' } }, { insert: '\n' }],
    [{ insert: 'odd' }, { insert: { 'media-group': '{"mediaKeys":5}' } }, { insert: '\n' }],
    [{ insert: 'first verse\n\nsecond\n\n\n' }],
  ])
  for (const words of [markup, 'bad', 'A page', 'odd', 'Day 5']) await page.getByText(words).first().waitFor()
  expect(await page.locator('a[href^="javascript:"]').count()).toBe(0)
  const verses = page.locator('article').filter({ hasText: 'first verse' }).locator('p')
  expect(await verses.allInnerTexts()).toEqual(['first verse', '', 'second'])
  expect(await page.title()).toBe('CalvorinDiary')

  await page.getByRole('link', { name: /^November/ }).click()
  await page.getByText('Day 304').waitFor()
  // In a low window, the page scrolls its list of months so that the current month stays visible.
  const isListed = () =>
    page.locator('.here').evaluate((item) => {
      const [own, list] = [item, item.closest('ol') as Element].map((one) => one.getBoundingClientRect())
      return own && list && own.top >= list.top && own.bottom <= list.bottom
    })
  await page.setViewportSize({ width: 1280, height: 420 })
  await page.mouse.move(800, 200)
  await page.mouse.wheel(0, 3000)
  await expect.poll(isListed).toBe(true)
  await page.getByRole('link', { name: '#sea' }).click()
  await page.getByText('Day 304').waitFor({ state: 'detached' })
  await expect.poll(() => page.locator('article').count()).toBe(1)
  // Ctrl+F makes the page show all months, so that the browser's search finds every entry.
  await page.getByRole('link', { name: '#sea' }).click()
  await page.keyboard.press('Control+f')
  await expect.poll(() => page.locator('article').count()).toBe(365)
})

test('hundreds of entries of one day are rendered only when the user scrolls near them', async () => {
  const page = await openExported([], () => CalendarDay.of(2023, 1, 1))
  await page.getByText('Day 0').first().waitFor()
  expect(await page.locator('article').count()).toBeLessThan(100)
  await expect
    .poll(async () => {
      await page.evaluate(() => scrollBy(0, 5000))
      return page.locator('article').count()
    })
    .toBe(365)
})

test('the page says that the archive must be unzipped if the other files are missing', async () => {
  const page = await openExported([])
  await page.locator('article').first().waitFor()
  const hint = page.getByText('Please unzip the whole archive')
  expect(await hint.count()).toBe(0)
  const alone = join(await testFolder(), 'index.html')
  await copyFile(fileURLToPath(page.url()), alone)
  await page.goto(`file://${alone}`)
  await hint.waitFor()
})
