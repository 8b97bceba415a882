import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from './key_value_store.ts'
import type { SettingsApi } from './settings_api.ts'

export function createSettingsApi(locator: Locator): SettingsApi {
  const settings = locator.get(KeyValueStore)
  const written = async (key: string) => {
    await settings.flushed()
    return settings.shown(key)
  }
  return {
    put(key, value) {
      settings.put(key, value, 'page')
      return written(key)
    },
    remove(key) {
      settings.remove(key, 'page')
      return written(key)
    },
    reveal: (key) => settings.get(key),
  }
}
