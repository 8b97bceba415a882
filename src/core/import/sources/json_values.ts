/*
 * Wraps one parsed record in a set of reader functions that share it through a closure. The scalar
 * readers go through `value` and `texts` builds on `list`, so a mismatch ends in the same
 * `errorNotReadable` reason whichever reader meets it.
 */
import { AppException } from '#common/errors/app_exception.ts'
import { isJsonObject } from '#common/records/json_members.ts'

export type Json = Readonly<Record<string, unknown>>

/** Reads members of a record that must be an object. What is missing is empty; what is of another kind fails. */
export const valuesOf = (record: unknown) => {
  if (!isJsonObject(record)) throw new AppException('a record is no object', 'errorNotReadable')
  const value = <Value>(key: string, type: string, missing: Value): Value => {
    // `??` also replaces null, so a null member reads as the empty value, while 0, '' and false
    // are kept.
    const found = record[key] ?? missing
    if (typeof found !== type) throw new AppException(`"${key}" is no ${type}`, 'errorNotReadable')
    return found as Value
  }
  const list = (key: string): readonly unknown[] => {
    const found = record[key] ?? []
    if (!Array.isArray(found)) throw new AppException(`"${key}" is no list`, 'errorNotReadable')
    return found
  }
  return {
    text: (key: string) => value(key, 'string', ''),
    // Cuts the fraction toward zero: 2.9 becomes 2, -2.9 becomes -2.
    number: (key: string) => Math.trunc(value(key, 'number', 0)),
    truth: (key: string) => value(key, 'boolean', false),
    list,
    texts: (key: string) =>
      list(key).map((text) => {
        if (typeof text !== 'string')
          throw new AppException(`"${key}" holds more than texts`, 'errorNotReadable')
        return text
      }),
  }
}
