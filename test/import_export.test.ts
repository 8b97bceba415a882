import { randomBytes } from 'node:crypto'
import { mkdir, mkdtemp, readdir, readFile, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { TextWriter, Uint8ArrayReader, ZipReader } from '@zip.js/zip.js'
import type { FileChooser } from 'playwright-core'
import { afterAll, beforeAll, expect, vi } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { draftSuffix } from '#core/files/atomic_files.ts'
import { zipOf } from '#core/import/test_import.ts'
import { connectToCore } from './connect_to_core.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

let home = ''
beforeAll(async () => {
  home = await mkdtemp(join(tmpdir(), 'home-'))
  vi.stubEnv('HOME', home)
})
afterAll(async () => {
  vi.unstubAllEnvs()
  await rm(home, { recursive: true })
})

/** Returns a Day One archive with one entry per day, from 24 December 2009 on. */
async function dayOneArchive(days: number): Promise<Buffer> {
  const entries = Array.from({ length: days }, (_, day) => ({
    uuid: `${day}`,
    text: `Day ${day} ${'*snow* '.repeat(20)}`,
    creationDate: new Date(Date.UTC(2009, 11, 24 + day, 4)).toISOString(),
    tags: day === 0 ? ['hut'] : [],
  }))
  return Buffer.from(await zipOf({ 'journal.json': JSON.stringify({ entries }) }))
}

async function importsFile({ page }: Person, row: string, buffer: Buffer): Promise<void> {
  const choosers: FileChooser[] = []
  page.on('filechooser', (chooser) => choosers.push(chooser))
  // A double tap must open only one file picker.
  await page.getByText(row, { exact: true }).locator('visible=true').last().dblclick()
  await expect.poll(() => choosers.length).toBe(1)
  await choosers[0]?.setFiles({ name: 'journal.zip', mimeType: 'application/zip', buffer })
  expect(choosers).toHaveLength(1)
}

test('imports a Day One archive, offers it for export at once, and exports it as Markdown into a folder', async ({
  person,
}) => {
  await person.opensSettings('Data management', 'Import from third-party apps or Markdown')
  await person.taps('Import guide')
  await person.sees('What is imported?')
  await person.taps('Back')
  await importsFile(person, 'Import from Day One zip', await dayOneArchive(2))
  await person.sees('Import completed: 2 diaries')

  await person.taps('Back')
  await person.taps('Export')
  await person.sees('Dec 24, 2009')
  await person.taps('Filter tags')
  await person.taps('hut')
  await person.taps('Done')
  await person.sees('All 1 diary')
  await person.taps('Past to now')
  // A double tap must create only one archive, and offer it once.
  await person.page.getByRole('button', { name: 'Export Markdown' }).dblclick()
  await person.page.getByRole('button', { name: 'Save as' }).waitFor()
  expect(await person.page.getByRole('button', { name: 'Save as' }).count()).toBe(1)
  await person.taps('Save as')
  await person.taps('Choose this folder')
  await person.sees('Save success')
  const [name = ''] = await readdir(home)
  const zip = new ZipReader(new Uint8ArrayReader(await readFile(join(home, name))))
  const [file] = await zip.getEntries()
  if (!file || file.directory) throw new Error('The archive is empty')
  const text = await file.getData(new TextWriter())
  expect(text.startsWith('[TOC]\n\n# 2009 Year\n')).toBe(true)
  expect(text).toContain('**Tag**: #hut \n\nDay 0 _snow')
  expect(text).not.toContain('Day 1')
})

const inOctober = test.extend({ settings: { now: '2026-10-24T12:00:00Z' } })

inOctober(
  'imported entries appear at once in the open calendar, on the heat map and in the album',
  async ({ person }) => {
    const { page } = person
    const photo = await readFile(join(import.meta.dirname, 'living.jpg'))
    const entries = ['2009-12-24', '2026-10-08'].map((day) => ({
      uuid: day,
      text: day,
      creationDate: `${day}T04:00:00Z`,
      photos: [{ md5: day, type: 'jpg' }],
    }))
    const photos = Object.fromEntries(entries.map(({ uuid }) => [`photos/${uuid}.jpg`, photo]))
    const archive = await zipOf({ 'journal.json': JSON.stringify({ entries }), ...photos })
    const day = (name: string) =>
      page.getByRole('button', { name, exact: true }).locator('visible=true').last()

    await person.taps('Oct 24 Sat')
    await day('Oct 8, 2026').waitFor()
    await person.opensSettings('Data management', 'Import from third-party apps or Markdown')
    await importsFile(person, 'Import from Day One zip', Buffer.from(archive))
    await person.sees('Import completed: 2 diaries')
    // Closes the pages import, data management and settings, and the sidebar.
    await person.goesHome()
    await day('Oct 8, 2026').locator('[data-written=true]').waitFor()
    expect(await day('Oct 9, 2026').locator('[data-written=true]').count()).toBe(0)

    await page.locator('header').getByRole('button', { name: 'More' }).click()
    await page
      .getByRole('button', { name: /^Calendar/ })
      .last()
      .click()
    await person.taps('Heatmap')
    await person.goesBack()
    await expect.poll(() => day('Oct 8, 2026').getAttribute('data-heat')).toBe('1')
    // The heat map begins a year before the first entry.
    await day('Oct 8, 2026').evaluate((button) => {
      for (let around = button.parentElement; around; around = around.parentElement) around.scrollLeft = 0
    })
    await day('Dec 1, 2008').waitFor()

    await person.taps('Photo album')
    await expect.poll(() => page.locator('img[src*="2009-12-24"]').count()).toBe(1)
    expect(await page.locator('img[src*="2026-10-08"]').count()).toBe(1)
  },
)

test('the album shows an imported video without a thumbnail', async ({ person }) => {
  const living = await readFile(join(import.meta.dirname, 'living.jpg'))
  const year = '我的动态/2023年'
  const archive = await zipOf({
    [`${year}/2023年-动态内容.txt`]: '2023年05月01日 08:30:00\n[视频：a.mp4]\n[图片：gone.jpg]',
    [`${year}/图片&视频/5月/a.mp4`]: living.subarray(living.indexOf('ftyp') - 4),
  })
  await person.opensSettings('Data management', 'Import from third-party apps or Markdown')
  await importsFile(person, 'Import from Kehua', Buffer.from(archive))
  // The log of the import lists the missing file.
  await person.readsDialog('1 entry or file is missing')
  await person.taps('View log')
  await person.sees('Media file missing: 5月/gone.jpg')
  await person.goesHome()
  await person.taps('Photo album')
  const film = person.page.locator('video[src*="a.mp4"]')
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.videoWidth)).toBeGreaterThan(0)
})

test('after the core is killed during an import or export, all entries are complete and the import can be repeated', async ({
  diary,
}) => {
  const photos = Object.fromEntries(
    Array.from({ length: 3000 }, (_, n) => [`photos/${n}.jpg`, randomBytes(10_000)]),
  )
  const entries = Object.keys(photos).map((_, n) => ({
    uuid: `E${n}`,
    text: `Day ${n}`,
    creationDate: '2020-01-01T00:00:00Z',
    photos: [{ md5: `${n}`, type: 'jpg' }],
  }))
  const archive = await zipOf({ 'journal.json': JSON.stringify({ entries }), ...photos }, { level: 0 })
  const folder = (name: string) => join(diary.home, 'documents', name)
  const imported = (): string[] => {
    const rows = "SELECT path FROM diary_media WHERE path GLOB '[0-9]*.jpg' AND diary GLOB 'E*'"
    return diary.rows<{ path: string }>(rows).map(({ path }) => path)
  }
  const begin = async () => {
    await mkdir(join(diary.home, 'tmp/picked'), { recursive: true })
    await writeFile(join(diary.home, 'tmp/picked/a.zip'), archive)
    const { core } = await connectToCore(diary)
    await core.import.start('dayOne', join(diary.home, 'tmp/picked/a.zip'), now())
    return core
  }
  const leftovers = async (name: string) =>
    (await readdir(folder(name))).filter((file) => file.includes(draftSuffix) || file.endsWith('.zip'))

  await begin()
  await expect.poll(() => imported().length, { interval: 5 }).toBeGreaterThan(0)
  await diary.stop('SIGKILL')
  await diary.start()
  const some = imported()
  expect(some.length).toBeLessThan(entries.length)
  for (const path of some) expect((await stat(join(folder('image'), path))).size).toBe(10_000)
  await expect.poll(() => leftovers('image')).toEqual([])

  const core = await begin()
  await expect.poll(() => imported().length).toBe(entries.length)
  expect((await readdir(folder('image'))).filter((name) => name.endsWith('.jpg'))).toHaveLength(
    entries.length,
  )

  const all = {
    startDate: CalendarDay.of(2000, 1, 1),
    endDate: CalendarDay.of(2090, 1, 1),
    orderDesc: true,
    filterTagIds: [],
  }
  await core.export.startHtml(all)
  await expect.poll(() => leftovers('export'), { interval: 2 }).toHaveLength(1)
  await diary.stop('SIGKILL')
  await diary.start()
  await expect.poll(() => leftovers('export')).toEqual([])
})

test('a long import shows its progress, even after a reload, and can be cancelled', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.opensSettings('Data management', 'Import from third-party apps or Markdown')
  await importsFile(person, 'Import from Day One zip', await dayOneArchive(60_000))
  await person.sees('Importing...')
  await person.reloads()
  await person.opensSettings('Data management', 'Import from third-party apps or Markdown')
  const progress = page.getByRole('progressbar')
  await expect.poll(async () => Number(await progress.getAttribute('aria-valuenow'))).toBeGreaterThan(0)
  await person.taps('Cancel')
  await person.sees('Import stopped: ')

  // The user can also cancel an import while the core is stopped.
  await importsFile(person, 'Import from Day One zip', await dayOneArchive(60_000))
  await person.sees('Importing...')
  await diary.stop('SIGKILL')
  await person.sees('The diary has stopped.')
  await person.taps('Cancel')
  await person.sees('Import failed: the diary has stopped')
  await diary.start()
  await person.seesNoMore('The diary has stopped.')

  await page.getByRole('button', { name: /^Sync log/ }).click()
  await person.sees('Importing from Day One')
  await person.taps('Share log')
  await person.sees('1. Day One_')
})

test('on a phone a document is opened as a download, because other apps cannot read the diary’s folders', async ({
  person,
}) => {
  const { page } = person
  await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Android' }))
  await person.reloads()
  await person.taps('Add diary')
  await person.taps('File')
  await person.picksFiles('File', {
    name: 'notes.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF'),
  })
  await page.getByRole('button', { name: 'Delete' }).waitFor()
  await person.taps('Save')
  await person.taps('notes.pdf')
  const [download] = await Promise.all([page.waitForEvent('download'), person.taps('Open')])
  expect(download.suggestedFilename()).toBe('notes.pdf')
  expect(await readFile(await download.path(), 'utf8')).toBe('%PDF')
})
