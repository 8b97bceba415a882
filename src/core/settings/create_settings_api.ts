import { ProConfig } from '#common/records/preferences/pro_config.ts'
import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from './key_value_store.ts'
import type { SettingsApi } from './settings_api.ts'

export function createSettingsApi(locator: Locator): SettingsApi {
  const settings = locator.get(KeyValueStore)
  const written = async (key: string) => {
    await settings.flushed()
    return settings.shown(key)
  }
  /** The lock stands in one record with the person's moods and places, and is changed by its own service only. */
  const withStoredLock = (text: string) => {
    const { screenLock, appLockType } = settings.record('pro_preference') ?? ProConfig.of({})
    return ProConfig.toJsonText({ ...ProConfig.salvage(text).record, screenLock, appLockType })
  }
  return {
    put(key, value) {
      settings.put(key, key === 'pro_preference' ? withStoredLock(String(value)) : value, 'page')
      return written(key)
    },
    remove(key) {
      if (key === 'pro_preference') settings.put(key, withStoredLock('{}'), 'page')
      else settings.remove(key, 'page')
      return written(key)
    },
    reveal: (key) => (key === 'pro_preference' ? settings.shown(key) : settings.get(key)),
  }
}
