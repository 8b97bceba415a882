/** What the key-value store can hold under one key: a text, a truth value, a whole number or a list of texts. */
export type SettingValue = string | boolean | number | readonly string[]

/** The store ignores every other kind of value; whole numbers count by their value, so 3.0 is one and 3.5 is not. */
export function isSettingValue(value: unknown): value is SettingValue {
  if (typeof value === 'number') return Number.isSafeInteger(value)
  if (Array.isArray(value)) return value.every((item) => typeof item === 'string')
  return typeof value === 'string' || typeof value === 'boolean'
}
