import { type ChangeSecret, type Field, type Kind, readPart } from './field.ts'
import { isJsonObject, jsonMembers, tryParseJson } from './json_members.ts'

type Fields = Readonly<Record<string, Field>>

type ValueOf<F> = F extends Field<infer Value> ? Value : never
type OptionalKeys<F> = { [Key in keyof F]: F[Key] extends { readonly optional: true } ? Key : never }[keyof F]

/** The record that a list of fields describes. */
export type RecordOf<F> = { readonly [Key in keyof F]: ValueOf<F[Key]> }

/** What a new record must be given; whatever has a default may be left out. */
export type NewRecord<F> = Omit<RecordOf<F>, OptionalKeys<F>> & Partial<Pick<RecordOf<F>, OptionalKeys<F>>>

export interface RecordFunctions<Value, New> extends Kind<Value> {
  of(values: New): Value
  /** Throws when something required is missing, or anything is of another type. Unknown keys are dropped. */
  fromJson(json: unknown, lost?: string[]): Value
  toJson(record: Value): Readonly<Record<string, unknown>>
  mapSecrets(record: Value, change: ChangeSecret): Value
  fromString(jsonText: string): Value
  /**
   * Reads all that can be read of a text, even of one that breaks off, and takes the defaults for the rest. `lost`
   * names what was there and couldn't be read. It throws only when the record can't be without something.
   */
  salvage(jsonText: string): { readonly record: Value; readonly lost: readonly string[] }
}

/**
 * What goes by the name of a record, as in `Diary.fromJson(json)`. It all follows from one list of fields, whose order
 * is that of the JSON form too.
 */
export function record<const F extends Fields>(
  name: string,
  fields: F,
): RecordFunctions<RecordOf<F>, NewRecord<F>> {
  type Value = RecordOf<F>
  const entries = Object.entries(fields) as [keyof F & string, Field<Value[keyof F]>][]
  const defaults = Object.fromEntries(entries.map(([key, { defaultValue }]) => [key, defaultValue])) as Value
  /** Fills a copy, which is several times faster than a new object: an album has tens of thousands of records. */
  const collect = (
    take: (key: keyof F & string, field: Field<Value[keyof F]>) => Value[keyof F] | undefined,
  ) => {
    const record: { -readonly [Key in keyof F]: Value[Key] } = { ...defaults }
    for (const [key, field] of entries) record[key] = take(key, field) as Value[keyof F & string]
    return record as Value
  }

  const functions: RecordFunctions<Value, NewRecord<F>> = {
    of: (values) => collect((key, { defaultValue }) => (values as Partial<Value>)[key] ?? defaultValue),

    fromJson(json, lost) {
      if (!isJsonObject(json)) throw new TypeError(`not a ${name}`)
      return collect((key, { kind, optional, defaultValue }) => {
        const value = json[key] ?? null
        if (value === null && optional) return defaultValue
        return readPart(kind, key, value, optional ? lost : undefined, () => defaultValue)
      })
    },

    toJsonText(record) {
      const members = entries.flatMap(([key, field]) => {
        // Whoever wrote the record by hand may have left something out.
        const value = record[key] ?? field.defaultValue
        return value !== undefined && field.isWritten(value) ? `"${key}":${field.kind.toJsonText(value)}` : []
      })
      return `{${members.join(',')}}`
    },

    toJson: (record) => JSON.parse(functions.toJsonText(record)),

    mapSecrets: (record, change) =>
      collect((key, { kind }) => {
        const changeWithin: ChangeSecret = (place, secret) => change(place ? `${key}.${place}` : key, secret)
        return kind.mapSecrets ? kind.mapSecrets(record[key], changeWithin) : record[key]
      }),

    fromString: (text) => functions.fromJson(JSON.parse(text)),

    salvage(text) {
      const lost: string[] = []
      const whole = tryParseJson(text)
      if (isJsonObject(whole)) return { record: functions.fromJson(whole, lost), lost }
      const members = jsonMembers(text).map(([key, json]) => [key, tryParseJson(json)])
      return { record: functions.fromJson(Object.fromEntries(members), lost), lost: [name, ...lost] }
    },
  }
  return functions
}
