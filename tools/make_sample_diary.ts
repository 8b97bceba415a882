import { PinDiaries } from '#common/records/entries/pin_diary.ts'
import { type Language, languageFromLocale, setCurrentLanguage } from '#common/texts/language.ts'
import { now, startClockAt } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { readEnvironment } from '#core/environment.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { lockDataFolder } from '#core/server/data_folder_lock.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { sampleCustomTheme } from './sample/custom_theme.ts'
import { fillDiary } from './sample/fill_diary.ts'
import { skipOnboarding } from './sample/skip_onboarding.ts'

interface SampleSettings {
  readonly count: number
  /** Language of the sample entries. Without it, some are in English and some in Chinese. */
  readonly language?: Language
  /** Whether a custom theme is switched on. */
  readonly hasCustomTheme?: boolean
}

/** Fills the diary that `npm start` would open with sample entries: `npm run sample -- 10000 [en|zh]` */
export async function run([wanted = '', ...options]: readonly string[]): Promise<void> {
  const count = Number(wanted)
  if (!(Number.isInteger(count) && count > 0)) throw new Error('How many entries? npm run sample -- 100')
  const environment = readEnvironment(process.env)
  if (environment.clockStart) startClockAt(environment.clockStart)
  const language = (['en', 'zh'] as const).find((language) => options.includes(language))
  await makeSampleDiary(environment.home, { count, language })
  console.log(`${count} entries in ${environment.home}`)
}

/** Fills the diary in a folder with sample entries. Throws if a core is using it. */
export async function makeSampleDiary(
  home: string,
  { count, language, hasCustomTheme }: SampleSettings,
): Promise<void> {
  const lock = lockDataFolder(home)
  if (!lock) throw new Error(`The diary in ${home} is open. End it first.`)
  await skipOnboarding(home, language ?? languageFromLocale(Intl.DateTimeFormat().resolvedOptions().locale))
  const locator = await setupLocator({ home, album: '' })
  // The language must be set before the database is created, so that the welcome entries have it too.
  if (language) setCurrentLanguage(language)
  const db = locator.get(AppDb)
  try {
    if (db.diaryPieceDao.getUserDiariesCountForOnboarding() > 0) {
      throw new Error(`The diary in ${home} holds entries. Set DIARY_HOME to another folder.`)
    }
    const pinned = fillDiary(db, locator.get(DataFolders).imageFolder, count, language)
    const settings = locator.get(KeyValueStore)
    const diaries = pinned.map((diaryId, index) => ({ diaryId, position: index + 1, pinTime: now() }))
    settings.put('pin_diary', PinDiaries.toJsonText({ diaries }))
    if (hasCustomTheme) settings.put('theme_config', sampleCustomTheme)
    await settings.flushed()
  } finally {
    db.close()
    lock.release()
  }
}
