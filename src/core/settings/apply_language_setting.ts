import { languageOf, setCurrentLanguage } from '#common/texts/language.ts'
import type { KeyValueStore } from './key_value_store.ts'

/** The core has texts of its own, such as the welcome entries: in the language that the person reads. */
export function applyLanguageSetting(settings: KeyValueStore): void {
  const adopt = () => setCurrentLanguage(languageOf(settings.record('diary_preference')?.locale ?? ''))
  adopt()
  settings.onChanged((key) => {
    if (key === 'diary_preference') adopt()
  })
}
