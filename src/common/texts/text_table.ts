/**
 * The texts of one part of the app, each in English and Chinese. {0} is replaced by the first argument, and {0|day|days} by the
 * singular or plural that fits this number.
 */
export type TextTable = Readonly<Record<string, { readonly en: string; readonly zh: string }>>
