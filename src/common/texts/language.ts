export type Language = 'en' | 'zh'

let current: Language = 'zh'

/** Returns the current language. The page sets it from the preferences before it draws anything. */
export function currentLanguage(): Language {
  return current
}

export function setCurrentLanguage(language: Language): void {
  current = language
}

/** Returns the language for a stored code. Anything but "en" means Chinese, even an empty string. */
export function languageFromCode(code: string): Language {
  return code === 'en' ? 'en' : 'zh'
}

/** Returns the first language for a browser's locale. Users who read neither are more likely to know English. */
export function languageFromLocale(locale: string): Language {
  return /^zh\b/i.test(locale) ? 'zh' : 'en'
}
