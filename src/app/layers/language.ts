import { signal } from '@preact/signals-core'
import { currentLanguage, type Language, setCurrentLanguage } from '#common/texts/language.ts'
import { useSignal } from './use_signal.ts'

const shownLanguage = signal(currentLanguage())

/** Switches every text of the page at once; what lies open stays open. */
export function showLanguage(language: Language): void {
  setCurrentLanguage(language)
  document.documentElement.lang = language
  shownLanguage.value = language
}

/** For a provider whose value is a text: it is computed again when the language changes. */
export const watchLanguage = (): Language => shownLanguage.value

/** Texts are read while a view is drawn. A view that React may skip (`memo`) uses this to be drawn again. */
export function useLanguage(): Language {
  return useSignal(shownLanguage)
}
