/** A value that the store for settings accepts: a text, a boolean, a whole number or a list of texts. */
export type SettingValue = string | boolean | number | readonly string[]

/**
 * Whether the store for settings accepts a value. Values that it doesn't accept are ignored. 3.0 counts as a whole number, 3.5
 * doesn't.
 */
export function isSettingValue(value: unknown): value is SettingValue {
  if (typeof value === 'number') return Number.isSafeInteger(value)
  if (Array.isArray(value)) return value.every((item) => typeof item === 'string')
  return typeof value === 'string' || typeof value === 'boolean'
}
