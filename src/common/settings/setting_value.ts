/** A value in the key-value store: a text, a boolean, a whole number or a list of texts. */
export type SettingValue = string | boolean | number | readonly string[]

/** Whether the store accepts a value. It ignores all others. 3.0 is a whole number, 3.5 isn't. */
export function isSettingValue(value: unknown): value is SettingValue {
  if (typeof value === 'number') return Number.isSafeInteger(value)
  if (Array.isArray(value)) return value.every((item) => typeof item === 'string')
  return typeof value === 'string' || typeof value === 'boolean'
}
