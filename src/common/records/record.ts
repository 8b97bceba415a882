import { type ChangeSecret, type Codec, type Field, readPart } from './field.ts'
import { isJsonObject, splitJsonMembers, tryParseJson } from './json_members.ts'

type Fields = Readonly<Record<string, Field>>

type ValueOf<F> = F extends Field<infer Value> ? Value : never
type OptionalKeys<F> = { [Key in keyof F]: F[Key] extends { readonly optional: true } ? Key : never }[keyof F]

/** Type of the records that have these fields. */
export type RecordOf<F> = { readonly [Key in keyof F]: ValueOf<F[Key]> }

/** Type of the values from which a new record is created. Fields that have a default may be left out. */
export type NewRecord<F> = Omit<RecordOf<F>, OptionalKeys<F>> & Partial<Pick<RecordOf<F>, OptionalKeys<F>>>

export interface RecordFunctions<Value, New> extends Codec<Value> {
  of(values: New): Value
  /**
   * Converts parsed JSON to a record. Throws if a required field is missing or has a value of the wrong type. Unknown keys are
   * dropped.
   */
  fromJson(json: unknown, unreadable?: string[]): Value
  toJson(record: Value): Readonly<Record<string, unknown>>
  mapSecrets(record: Value, change: ChangeSecret): Value
  fromString(jsonText: string): Value
  /**
   * Reads as much as possible of a record from damaged or truncated JSON, and uses defaults for the rest. `lost` contains the
   * paths of values that couldn't be read. Throws only if a required field can't be read.
   */
  salvage(jsonText: string): { readonly record: Value; readonly lost: readonly string[] }
}

/**
 * Defines a type of record by its fields, and returns its functions, such as `Diary.fromJson(json)`. In JSON the fields have
 * the same order.
 */
export function record<const F extends Fields>(
  name: string,
  fields: F,
): RecordFunctions<RecordOf<F>, NewRecord<F>> {
  type Value = RecordOf<F>
  const entries = Object.entries(fields) as [keyof F & string, Field<Value[keyof F]>][]
  const defaults = Object.fromEntries(entries.map(([key, { defaultValue }]) => [key, defaultValue])) as Value
  /**
   * Creates a record by changing a copy of the defaults. This is several times faster than building a new object, and an album
   * has tens of thousands of records.
   */
  const buildRecord = (
    valueFor: (key: keyof F & string, field: Field<Value[keyof F]>) => Value[keyof F] | undefined,
  ) => {
    const record: { -readonly [Key in keyof F]: Value[Key] } = { ...defaults }
    for (const [key, field] of entries) record[key] = valueFor(key, field) as Value[keyof F & string]
    return record as Value
  }

  const functions: RecordFunctions<Value, NewRecord<F>> = {
    of: (values) => buildRecord((key, { defaultValue }) => (values as Partial<Value>)[key] ?? defaultValue),

    fromJson(json, unreadable) {
      if (!isJsonObject(json)) throw new TypeError(`not a ${name}`)
      return buildRecord((key, { codec, optional, defaultValue }) => {
        const value = json[key] ?? null
        if (value === null && optional) return defaultValue
        return readPart(codec, key, value, optional ? unreadable : undefined, () => defaultValue)
      })
    },

    toJsonText(record) {
      const members = entries.flatMap(([key, field]) => {
        // A record that wasn't created by `of` may lack fields, whose defaults are then written.
        const value = record[key] ?? field.defaultValue
        return value !== undefined && field.isWritten(value)
          ? `"${key}":${field.codec.toJsonText(value)}`
          : []
      })
      return `{${members.join(',')}}`
    },

    toJson: (record) => JSON.parse(functions.toJsonText(record)),

    mapSecrets: (record, change) =>
      buildRecord((key, { codec }) => {
        const changeWithin: ChangeSecret = (path, secret) => change(path ? `${key}.${path}` : key, secret)
        return codec.mapSecrets ? codec.mapSecrets(record[key], changeWithin) : record[key]
      }),

    fromString: (text) => functions.fromJson(JSON.parse(text)),

    salvage(text) {
      const unreadable: string[] = []
      const parsed = tryParseJson(text)
      if (isJsonObject(parsed)) return { record: functions.fromJson(parsed, unreadable), lost: unreadable }
      const members = splitJsonMembers(text).map(([key, json]) => [key, tryParseJson(json)])
      return {
        record: functions.fromJson(Object.fromEntries(members), unreadable),
        lost: [name, ...unreadable],
      }
    },
  }
  return functions
}
