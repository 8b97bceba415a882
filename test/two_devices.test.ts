import { spawnSync } from 'node:child_process'
import { mkdir, readdir, rename, rm, writeFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import type { Route } from 'playwright-core'
import { expect } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { account, BreakableProxy, startWebDav } from '#core/sync/remote/web_dav/test_web_dav_server.ts'
import { connectToCore } from './connect_to_core.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { type DiaryStartOptions, RunningDiary } from './running_diary.ts'

/** Starts a second device of the same user, with its own diary. */
async function startTablet(settings: DiaryStartOptions): Promise<{ tablet: Person; close(): Promise<void> }> {
  const diary = await RunningDiary.start(settings)
  const context = await (await openBrowser()).newContext({ ...phoneOptions, locale: 'en-GB' })
  const tablet = new Person(await context.newPage())
  await tablet.opens(diary)
  return {
    tablet,
    async close() {
      await context.close()
      await diary.remove()
    },
  }
}

/** Enters the WebDAV account and switches the sync on. */
async function setsUpSync(person: Person, url: string): Promise<void> {
  await person.opensSettings('Data management')
  await person.taps('WebDAV sync')
  for (const [row, hint, text] of [
    ['Url', 'WebDAV url', url],
    ['User', 'WebDAV user', account.user],
    ['Password', 'WebDAV password', account.password],
  ] as const) {
    await person.taps(row)
    await person.types(text, hint)
    await person.taps('Done')
  }
  await person.taps('Check configuration')
  await person.sees('Configuration OK')
  await person.taps('Auto Sync')
  await person.goesHome()
}

/** Starts a sync on the home page and returns its result. */
async function syncsNow(person: Person): Promise<string | null> {
  const { page } = person
  const button = page.locator('header').getByRole('button', { name: /^Sync/ })
  // Until the new sync begins, the sync button shows the result of the last one.
  await button.evaluate(() => {
    const state = () => document.querySelector('header [aria-label^="Sync"]')?.ariaLabel
    const last = state()
    const begun = new Promise<void>((done) =>
      // The page may replace its header, so the whole page is observed.
      new MutationObserver(() => state() !== last && done()).observe(document.body, {
        subtree: true,
        childList: true,
        attributeFilter: ['aria-label'],
      }),
    )
    Object.assign(window, { begun })
  })
  if (/success|fail/.test((await button.getAttribute('aria-label')) ?? '')) {
    await button.click()
    // On a busy machine the sheet opens so late that it ignores a tap in its first moment, as if it had opened by itself.
    await person.readsDialog('View sync log')
    await page
      .getByRole('button', { name: /^(Sync again|Retry)$/ })
      .last()
      .click()
  } else await button.click()
  await page.evaluate(() => (window as unknown as { begun: Promise<void> }).begun)
  const ended = page.locator('header').getByRole('button', { name: /^Sync (success|fail)$/ })
  await ended.waitFor()
  return ended.getAttribute('aria-label')
}

/** Waits until the sync button shows that there are changes to sync. */
const hasChangesToSync = ({ page }: Person) =>
  page.locator('header').getByRole('button', { name: 'Sync now' }).waitFor()

test('an entry, its deletion and its restoration are synced despite a failing server, and changes of both devices are merged', async ({
  person,
  settings,
}) => {
  const proxy = await BreakableProxy.to(await startWebDav(await testFolder()))
  const url = `http://127.0.0.1:${proxy.port}/`
  const { tablet, close } = await startTablet(settings)
  await person.taps('Add diary')
  await person.page.keyboard.type('Rain at the pier')
  await person.taps('Save')
  await setsUpSync(person, url)
  expect(await syncsNow(person)).toBe('Sync success')
  await setsUpSync(tablet, url)
  expect(await syncsNow(tablet)).toBe('Sync success')
  await tablet.sees('Rain at the pier')

  const card = ({ page }: Person) => page.locator('article', { hasText: 'Rain at the pier' })
  await card(tablet).getByRole('button', { name: 'More' }).click()
  await tablet.taps('Delete')
  await card(tablet).waitFor({ state: 'hidden' })
  await hasChangesToSync(tablet)
  expect(await syncsNow(tablet)).toBe('Sync success')
  expect(await syncsNow(person)).toBe('Sync success')
  await card(person).waitFor({ state: 'hidden' })

  await person.opensSettings()
  await person.taps('Recycle bin')
  await person.taps('Rain at the pier')
  await person.taps('Restore')
  await person.goesHome()
  await card(person).waitFor()
  await hasChangesToSync(person)
  // The server becomes unreachable during the upload, and the page is reloaded after that.
  proxy.left = 6000
  expect(await syncsNow(person)).toBe('Sync fail')
  await person.reloads()
  await person.taps('Sync fail')
  await person.sees('Cannot reach WebDAV server')
  await person.goesBack()
  proxy.left = Number.POSITIVE_INFINITY
  expect(await syncsNow(person)).toBe('Sync success')
  expect(await syncsNow(tablet)).toBe('Sync success')
  await card(tablet).waitFor()

  for (const [who, words] of [
    [person, ' at night'],
    [tablet, ' in June'],
  ] as const) {
    await who.taps('Rain at the pier')
    await who.page.getByRole('textbox').focus()
    await who.presses('Control+End')
    await who.page.keyboard.type(words)
    await who.taps('Save')
    await hasChangesToSync(who)
  }
  // Both devices sync at the same time, so neither can know the other's change.
  await Promise.all([person, tablet].map(syncsNow))
  for (const who of [person, tablet]) await syncsNow(who)
  for (const { page } of [person, tablet]) {
    await page.getByText(/^Rain at the pier (at night in June|in June at night)$/).waitFor()
  }
  await close()
})

test('a photo that is synced after its entry appears as soon as it arrives', async ({ person, settings }) => {
  const folder = await testFolder()
  const proxy = await BreakableProxy.to(await startWebDav(folder))
  const url = `http://127.0.0.1:${proxy.port}/`
  const { tablet, close } = await startTablet(settings)
  await person.taps('Add diary')
  await person.page.keyboard.type('The pier')
  await person.addsPhotos('Album', [await createSolidColourPhoto(), await createSolidColourPhoto('#a75')])
  await expect.poll(() => person.page.getByRole('button', { name: 'IMG_0001.jpg' }).count()).toBe(2)
  await person.taps('Save')
  await setsUpSync(person, url)
  expect(await syncsNow(person)).toBe('Sync success')

  const files = await readdir(folder, { recursive: true })
  const photos = files.filter((file) => file.endsWith('.jpg')).map((file) => join(folder, file))
  const aside = await testFolder()
  for (const file of photos) await rename(file, join(aside, basename(file)))
  await setsUpSync(tablet, url)
  // When a photo can't be loaded, the page asks the core for the reason. For the second photo, the page gets the answer only
  // after the photo has arrived.
  const slowAnswers: Route[] = []
  await tablet.page.route(`**/*${basename(photos[1] ?? '')}*`, async (route) => {
    if (route.request().method() === 'HEAD') slowAnswers.push(route)
    else await route.continue()
  })
  expect(await syncsNow(tablet)).toBe('Sync success')
  const card = tablet.page.locator('article', { hasText: 'The pier' })
  await card.getByText(/not found|missing/i).waitFor()
  await expect.poll(() => slowAnswers.length).toBeGreaterThan(0)
  for (const file of photos) await rename(join(aside, basename(file)), file)
  expect(await syncsNow(tablet)).toBe('Sync success')
  for (const route of slowAnswers) await route.continue()
  const countLoaded = (pictures: Element[]) =>
    pictures.filter((picture) => (picture as HTMLImageElement).naturalWidth > 0).length
  await expect.poll(() => card.locator('img').evaluateAll(countLoaded)).toBe(2)
  await close()
})

test('the user is told if the core stops before a sync can begin', async ({ person, diary }) => {
  await person.opensSettings('Data management', 'Local Backup')
  diary.hang()
  await person.taps('Manual backup')
  await diary.stop('SIGKILL')
  await person.sees('Sync failed: the diary has stopped')
  await diary.start()
})

test('the user is told if the core stops while it restores a database file', async ({ browser, diary }) => {
  const localSyncDir = await testFolder()
  const { core } = await connectToCore(diary)
  await core.settings.put('sync_preference', JSON.stringify({ localSyncDir }))
  const snapshot = join(localSyncDir, 'Data/CalvorinDiary_3.0.0_Tablet_20240102030405_db.zip')
  await mkdir(dirname(snapshot))
  await writeFile(snapshot, 'entries')
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  await person.opensSettings('Data management', 'Local Backup')
  await person.taps('Restore from specific database file')
  await person.taps('Restore')
  // Reading a named pipe into which nobody writes never ends.
  await rm(snapshot)
  spawnSync('mkfifo', [snapshot])
  await person.taps('Confirm')
  await person.seesNoMore('Restore this database file?')
  await person.sees('Cancel')
  await diary.stop('SIGKILL')
  await diary.start()
  await person.sees('Sync failed: the diary has stopped')
})
