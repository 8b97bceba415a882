import { ProConfig } from '#common/records/preferences/lock_and_mood_config.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from './key_value_store.ts'
import type { SettingsApi } from './settings_api.ts'

export function createSettingsApi(locator: ServiceLocator): SettingsApi {
  const settings = locator.get(KeyValueStore)
  const afterFlush = async (key: string) => {
    await settings.flushed()
    return settings.getForPage(key)
  }
  /**
   * Returns the text of the record `pro_preference`, with the lock as it is stored. The page may change the user's moods and
   * places in this record, but only `DiaryLock` may change the lock.
   */
  const withStoredLock = (text: string) => {
    const { screenLock, appLockType } = settings.record('pro_preference') ?? ProConfig.of({})
    return ProConfig.toJsonText({ ...ProConfig.salvage(text).record, screenLock, appLockType })
  }
  return {
    put(key, value) {
      settings.put(key, key === 'pro_preference' ? withStoredLock(String(value)) : value, 'page')
      return afterFlush(key)
    },
    remove(key) {
      if (key === 'pro_preference') settings.put(key, withStoredLock('{}'), 'page')
      else settings.remove(key, 'page')
      return afterFlush(key)
    },
    reveal: (key) => (key === 'pro_preference' ? settings.getForPage(key) : settings.get(key)),
  }
}
