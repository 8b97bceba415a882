export type Language = 'en' | 'zh'

let current: Language = 'zh'

/** Returns the language in which the app shows its texts. The page sets it from the preferences before it draws anything. */
export function currentLanguage(): Language {
  return current
}

export function setCurrentLanguage(language: Language): void {
  current = language
}

/** Returns the language for a code from the preferences. Anything but "en" means Chinese, even an empty string. */
export function languageFromCode(code: string): Language {
  return code === 'en' ? 'en' : 'zh'
}

/**
 * Returns the app's language at the first start, chosen by the locale of the browser. Users who read neither Chinese nor
 * English are more likely to know some English.
 */
export function languageFromLocale(locale: string): Language {
  return /^zh\b/i.test(locale) ? 'zh' : 'en'
}
