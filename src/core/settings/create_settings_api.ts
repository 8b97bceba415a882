import type { Locator } from '../locator.ts'
import { KVHelper } from './key_value_store.ts'
import type { SettingsApi } from './settings_api.ts'

export function createSettingsApi(locator: Locator): SettingsApi {
  const settings = locator.get(KVHelper)
  return {
    put(key, value) {
      settings.put(key, value, 'page')
      return settings.flushed()
    },
    remove(key) {
      settings.remove(key, 'page')
      return settings.flushed()
    },
  }
}
