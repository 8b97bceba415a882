export type Language = 'en' | 'zh'

let current: Language = 'zh'

/** The language in force. The page sets it from the display preferences before it draws anything. */
export function currentLanguage(): Language {
  return current
}

export function setCurrentLanguage(language: Language): void {
  current = language
}

/** Any stored code but "en", an empty one too, means Chinese. */
export function languageOf(code: string): Language {
  return code === 'en' ? 'en' : 'zh'
}

/** What a person reads whose browser speaks this one: who knows neither is more at home in English. */
export function languageFor(locale: string): Language {
  return /^zh\b/i.test(locale) ? 'zh' : 'en'
}
