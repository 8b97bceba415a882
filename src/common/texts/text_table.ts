/**
 * The texts of one part of the app, each in both languages. {0} is replaced by the first argument, and {0|day|days} by the
 * singular or plural that fits it.
 */
export type TextTable = Readonly<Record<string, { readonly en: string; readonly zh: string }>>
