import { allTexts } from './all_texts.ts'
import { currentLanguage, type Language } from './language.ts'

type Texts = typeof allTexts
type Key = keyof Texts

/**
 * Type of one of the app's texts. A text with placeholders is a function with one parameter for each of {0}, {1}, …; any other
 * text is a string.
 */
type Accessor<English extends string> = English extends `${string}{3}${string}`
  ? (...all: readonly Argument[]) => string
  : English extends `${string}{2}${string}`
    ? (first: Argument, second: Argument, third: Argument) => string
    : English extends `${string}{1}${string}`
      ? (first: Argument, second: Argument) => string
      : English extends `${string}{0}${string}`
        ? (argument: Argument) => string
        : string

type Argument = string | number

export type Messages = { readonly [K in Key]: Accessor<Texts[K]['en']> }

function messagesIn(language: Language): Messages {
  const messages: Record<string, unknown> = {}
  for (const [key, text] of Object.entries(allTexts)) {
    const template = text[language]
    messages[key] = /\{\d\}/.test(text.en) ? (...args: Argument[]) => fill(template, args) : template
  }
  return messages as Messages
}

/** Replaces all placeholders in a text in one pass, so that an argument that looks like a placeholder isn't replaced. */
function fill(template: string, args: readonly Argument[]): string {
  return template.replace(/\{(\d)(?:\|([^|}]+)\|([^|}]+))?\}/g, (_, index, singular, plural) => {
    const argument = String(args[Number(index)])
    return plural === undefined ? argument : argument === '1' ? singular : plural
  })
}

/**
 * All texts of the app by language. The texts of a language are prepared when they are first used, because most users only ever
 * read one language.
 */
const catalogues: Partial<Record<Language, Messages>> = {}

/** All texts that users read, in the current language: `S.cancel`, `S.savedToPath(path)`. */
export const S: Messages = new Proxy({} as Messages, {
  get(_, key) {
    const language = currentLanguage()
    catalogues[language] ??= messagesIn(language)
    return catalogues[language][key as Key]
  },
})
