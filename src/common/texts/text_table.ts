/**
 * The texts of one place, each in both languages. A placeholder {0} stands for the first argument, and
 * {0|day|days} for the word that goes with its number.
 */
export type TextTable = Readonly<Record<string, { readonly en: string; readonly zh: string }>>
