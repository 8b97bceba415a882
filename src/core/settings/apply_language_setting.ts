import { languageFromCode, setCurrentLanguage } from '#common/texts/language.ts'
import type { KeyValueStore } from './key_value_store.ts'

/**
 * Sets the core's language to that of the user, now and after each change. The core has texts of its own, such as the welcome
 * entries.
 */
export function applyLanguageSetting(settings: KeyValueStore): void {
  const applyLanguage = () =>
    setCurrentLanguage(languageFromCode(settings.record('diary_preference')?.locale ?? ''))
  applyLanguage()
  settings.onChanged((key) => {
    if (key === 'diary_preference') applyLanguage()
  })
}
