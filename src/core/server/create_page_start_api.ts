import { classifyError } from '#common/errors/error_reason.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import { languageFromLocale } from '#common/texts/language.ts'
import { clockOffset } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { ErrorLog } from '#core/errors/error_log.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { DiaryLock } from '#core/lock/diary_lock.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { PageStartApi } from './page_start_api.ts'
import { SharedContentInbox } from './shared_content_inbox.ts'

export function createPageStartApi(locator: ServiceLocator, build: string): PageStartApi {
  return {
    start({ timeZone, language, pass: earlierPass }) {
      const settings = locator.get(KeyValueStore)
      setTimeZone(timeZone)
      if (!settings.record('diary_preference')) chooseLanguage(settings, language)
      const { dataRoot: diary } = locator.get(DataFolders)
      const { facts } = locator.get(ThisDeviceFacts)
      const lock = locator.get(DiaryLock)
      const pass = lock.connectPage(earlierPass)
      const visible = pass
        ? { settings: settings.snapshot(), jobs: locator.get(Jobs).list() }
        : { settings: lockScreenSettings(settings), jobs: [] }
      return { ...visible, lock: lock.state, pass, diary, facts, clockOffset: clockOffset(), build }
    },
    shared: () => locator.get(SharedContentInbox).waiting,
    forgetShared: (id) => locator.get(SharedContentInbox).forget(id),
    async openDiary() {
      try {
        locator.get(AppDb)
        return null
      } catch (error) {
        locator.get(ErrorLog).report(error, (error as Error).stack)
        return { reason: classifyError(error), file: await locator.get(PathHelper).localDbPath() }
      }
    },
  }
}

/** Returns only the settings that the lock screen needs: colours, font, language, app icon and unlock options. */
function lockScreenSettings(settings: KeyValueStore) {
  const look = ['diary_preference', 'theme_mode', 'theme_config', 'font_preference', 'app_icon'].flatMap(
    (key) => {
      const value = settings.getForPage(key)
      return value === null ? [] : [[key, value] as const]
    },
  )
  const preference = ProConfig.salvage(String(settings.getForPage('pro_preference') ?? '{}')).record
  const { appLockType, autoUnlock, lockOnBackground, screenLock } = preference
  const lock = ProConfig.of({ appLockType, autoUnlock, lockOnBackground, screenLock })
  return { ...Object.fromEntries(look), pro_preference: ProConfig.toJsonText(lock) }
}

/**
 * On the very first start, stores the device's language as if the user had chosen it. So the app keeps this language when the
 * device's language changes.
 */
function chooseLanguage(settings: KeyValueStore, deviceLanguage: string): void {
  const preference = DiaryConfig.of({ locale: languageFromLocale(deviceLanguage) })
  settings.put('diary_preference', DiaryConfig.toJsonText(preference), 'page')
}

/** Sets the core's time zone to that of the browser. A core that runs as a service often has another one. */
function setTimeZone(timeZone: string): void {
  try {
    process.env.TZ = new Intl.DateTimeFormat('en', { timeZone }).resolvedOptions().timeZone
  } catch {
    // Some browsers report a time zone that Node.js doesn't know, such as Etc/Unknown.
  }
}
