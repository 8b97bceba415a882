import { cp, mkdir, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContextOptions, Page } from 'playwright-core'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { Language } from '#common/texts/language.ts'
import { startClockAt } from '#common/time/clock.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { openBrowser, Person, phoneOptions } from '../test/person.ts'
import { RunningDiary } from '../test/running_diary.ts'
import { makeSampleDiary } from './make_sample_diary.ts'
import { MarketServer } from './market/market_server.ts'
import { pageOpeners } from './page_openers.ts'
import { rejectUnknownArguments } from './reject_unknown_arguments.ts'

const folder = join(import.meta.dirname, '../build/look')
const now = '2026-10-24T21:36:00+08:00'

const languages = ['en', 'zh'] as const
const looks = ['light', 'dark', 'large', 'custom', 'wide'] as const

/** Screen settings for screenshots that differ from those of an ordinary phone. */
const devices: Readonly<Partial<Record<(typeof looks)[number], BrowserContextOptions>>> = {
  large: { viewport: { width: 320, height: 844 } },
  wide: { viewport: { width: 1440, height: 900 }, deviceScaleFactor: 1, isMobile: false },
}

/**
 * Takes a screenshot of every page in both languages and in each look: light, dark, with a custom theme, in a wide window, and
 * on a narrow phone with double the font size. The files are `build/look/<page>-<language>-<look>.png`.
 *
 * `npm run look -- home editor zh dark` takes only these two pages in Chinese and in dark mode.
 */
export async function run(args: readonly string[]): Promise<void> {
  rejectUnknownArguments(args, [...Object.keys(pageOpeners), ...languages, ...looks])
  await rm(folder, { recursive: true, force: true })
  await mkdir(folder, { recursive: true })
  const browser = await openBrowser()
  const market = await MarketServer.start()
  // The sample diary ends today. That must be the same day in the time zone of the simulated phone.
  process.env.TZ = phoneOptions.timezoneId
  startClockAt(now)
  const variants = []
  for (const language of selectNames(languages, args)) {
    for (const look of selectNames(looks, args))
      variants.push({ language, look, home: await createSampleHome(language, look) })
  }
  await Promise.all(
    variants.map(async ({ language, look, home }) => {
      const diary = await RunningDiary.start({ now, home, env: market.env })
      const colorScheme = look === 'dark' ? 'dark' : 'light'
      const context = await browser.newContext({
        ...phoneOptions,
        ...devices[look],
        locale: language,
        colorScheme,
      })
      context.setDefaultTimeout(60_000)
      for (const name of selectNames(Object.keys(pageOpeners), args)) {
        const person = new Person(await context.newPage())
        if (look === 'large') await setFontSize(person.page, 32)
        await person.opens(diary)
        await pageOpeners[name]?.(person, language)
        // Waits until animations have ended and fonts have loaded.
        await person.page.waitForTimeout(500)
        await person.page.evaluate(() => document.fonts.ready)
        const path = join(folder, `${name}-${language}-${look}.png`)
        await person.page.screenshot({ path })
        console.log(path)
        await person.page.close()
      }
      await diary.remove()
      await rm(home, { recursive: true })
    }),
  )
  await browser.close()
  await market.stop()
}

/** Returns those names of a list that the user wants, or the whole list if the user has named none of them. */
function selectNames<Name extends string>(names: readonly Name[], args: readonly string[]): readonly Name[] {
  const named = names.filter((name) => args.includes(name))
  return named.length > 0 ? named : names
}

/** Creates a folder with a sample diary, photos in the device's album, and settings for a sync with a local folder. */
async function createSampleHome(language: Language, look: (typeof looks)[number]): Promise<string> {
  const home = await mkdtemp(join(tmpdir(), 'diary-'))
  await makeSampleDiary(home, { count: 60, language, hasCustomTheme: look === 'custom' })
  await mkdir(join(home, 'backup'))
  const photos = join(import.meta.dirname, 'sample/photos')
  const isPhoto = (path: string) => path === photos || path.endsWith('.webp')
  await cp(photos, join(home, 'album'), { recursive: true, filter: isPhoto })
  const settings = (await setupLocator({ home, album: '' })).get(KeyValueStore)
  const folder = { localSync: true, localSyncDir: join(home, 'backup'), deviceName: 'NorasPhone' }
  settings.put('sync_preference', SyncPreference.toJsonText(SyncPreference.of(folder)))
  await settings.flushed()
  return home
}

/** Sets the standard font size in the browser, as a user does in the device's settings. */
async function setFontSize(page: Page, standard: number): Promise<void> {
  const device = await page.context().newCDPSession(page)
  await device.send('Page.setFontSizes', { fontSizes: { standard } })
}
