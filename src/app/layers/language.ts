import { signal } from '@preact/signals-core'
import { currentLanguage, type Language, setCurrentLanguage } from '#common/texts/language.ts'
import { useSignal } from './use_signal.ts'

const shownLanguage = signal(currentLanguage())

/** Changes the language of all texts in the app. Open pages and dialogs stay open. */
export function switchLanguage(language: Language): void {
  setCurrentLanguage(language)
  document.documentElement.lang = language
  shownLanguage.value = language
}

/** Returns the current language. A provider that calls this function computes its value again when the language changes. */
export const watchLanguage = (): Language => shownLanguage.value

/**
 * Texts are read during rendering. Components that React may skip (`memo`) call this hook, so that they are rendered again when
 * the language changes.
 */
export function useLanguage(): Language {
  return useSignal(shownLanguage)
}
