import { isJsonObject } from './json_members.ts'

/** Converts values of one type to JSON and back. */
export interface Codec<Value> {
  /**
   * Converts parsed JSON to a value. Throws if the JSON has another type. If the list `unreadable` is given, parts that can't
   * be read are left out, and their paths are added to the list.
   */
  fromJson(json: unknown, unreadable?: string[]): Value
  toJsonText(value: Value): string
  /** Replaces the tokens and passwords in a value. Their paths consist of field names, such as "aliSyncConfig.accessToken". */
  mapSecrets?(value: Value, change: ChangeSecret): Value
}

export type ChangeSecret = (path: string, secret: string) => string

/** A field of a record: its type and its default value. `Optional` is true if JSON and new records may leave the field out. */
export class Field<Value = unknown, Optional extends boolean = boolean> {
  readonly codec: Codec<Value>
  readonly optional: Optional
  readonly defaultValue: Value | undefined
  readonly #written: 'always' | 'unless null' | 'never'

  constructor(
    codec: Codec<Value>,
    optional: Optional,
    defaultValue?: Value,
    writeMode: 'always' | 'unless null' | 'never' = 'always',
  ) {
    this.codec = codec
    this.optional = optional
    this.defaultValue = defaultValue
    this.#written = writeMode
  }

  /** Sets the default value, which is used where the field is missing or null. */
  default(value: Value): Field<Value, true> {
    return new Field<Value, true>(this.codec, true, value)
  }

  isWritten(value: Value): boolean {
    return this.#written === 'always' || (this.#written === 'unless null' && value !== null)
  }

  nullable(): Field<Value | null, true> {
    const { fromJson, toJsonText, mapSecrets } = this.codec
    return new Field<Value | null, true>(
      {
        fromJson,
        toJsonText: (value) => (value === null ? 'null' : toJsonText(value)),
        mapSecrets: mapSecrets && ((value, change) => (value === null ? null : mapSecrets(value, change))),
      },
      true,
      null,
    )
  }

  /** Allows the field to be null. The JSON then doesn't contain the field. */
  omittable(): Field<Value | null, true> {
    const { codec } = this.nullable()
    return new Field<Value | null, true>(codec, true, null, 'unless null')
  }
}

function jsonCodec<Value>(fromJson: (json: unknown) => Value): Codec<Value> {
  return { fromJson, toJsonText: (value) => JSON.stringify(value) }
}

const textCodec = jsonCodec((json) => {
  if (typeof json !== 'string') throw new TypeError('not a string')
  return json
})

const booleanCodec = jsonCodec((json) => {
  if (typeof json !== 'boolean') throw new TypeError('not a boolean')
  return json
})

function readNumber(json: unknown): number {
  if (typeof json !== 'number' || !Number.isFinite(json)) throw new TypeError('not a number')
  return json
}

/** Writes a whole number with a decimal point, such as 3.0, so that other devices read it as a floating-point number. */
const floatToJson = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : JSON.stringify(value))

const realCodec: Codec<number> = { fromJson: readNumber, toJsonText: floatToJson }

const integerCodec = jsonCodec((json) => Math.trunc(readNumber(json)))

export const text = () => new Field<string, false>(textCodec, false)

/** Defines a field for a token or password, which must be kept in the secret store. */
export const secret = () =>
  new Field<string, false>({ ...textCodec, mapSecrets: (value, change) => change('', value) }, false)

export const boolean = () => new Field<boolean, false>(booleanCodec, false)
export const real = () => new Field<number, false>(realCodec, false)

/** Defines a field for a whole number. Fractions are cut off. */
export const integer = <Value extends number = number>() =>
  new Field<Value, false>(integerCodec as unknown as Codec<Value>, false)

/** Defines a field for an object that can have any keys, but whose values all have the same type. */
const mapOf = <Value>({ fromJson }: Codec<Value>) =>
  new Field<Readonly<Record<string, Value>>, false>(
    jsonCodec((json) => {
      if (!isJsonObject(json)) throw new TypeError('not an object')
      for (const value of Object.values(json)) fromJson(value)
      return json as Readonly<Record<string, Value>>
    }),
    false,
  )

export const textMap = () => mapOf(textCodec)
export const booleanMap = () => mapOf(booleanCodec)

/** Defines a field for any JSON value. */
export const json = () =>
  new Field<unknown, false>(
    jsonCodec((value) => value),
    false,
  )

/** Defines a field for a 32-bit ARGB colour. In JSON the colour may also be a negative number. */
export const argb = () =>
  new Field<number, false>(
    jsonCodec((json) => Math.trunc(readNumber(json)) >>> 0),
    false,
  )

/** Defines a field whose value is one of a list of names. */
export const oneOf = <const Name extends string>(names: readonly Name[]) =>
  new Field<Name, false>(
    jsonCodec((json) => {
      const name = names.find((known) => known === json)
      if (name === undefined) throw new TypeError(`none of ${names.join(', ')}`)
      return name
    }),
    false,
  )

/** Defines a field that contains another record. */
export const nested = <Value>(codec: Codec<Value>) => new Field<Value, false>(codec, false)

export const listOf = <Value>(codec: Codec<Value>) =>
  new Field<readonly Value[], false>(
    {
      fromJson(json, unreadable) {
        if (!Array.isArray(json)) throw new TypeError('not an array')
        return json.flatMap((item, index) => readPart(codec, String(index), item, unreadable, () => []))
      },
      toJsonText: (items) => `[${items.map(codec.toJsonText).join(',')}]`,
    },
    false,
  )

/** Defines a field that is never written to JSON. */
export const transient = <Value>(value: Value) =>
  new Field<Value, true>({ fromJson: () => value, toJsonText: () => 'null' }, true, value, 'never')

/**
 * Reads a part of a larger JSON value. If the part can't be read, throws an error that names its path. If the list `unreadable`
 * is given, adds the path to the list instead and returns the result of `fallback`.
 */
export function readPart<Value, Rest>(
  codec: Codec<Value>,
  path: string,
  json: unknown,
  unreadable: string[] | undefined,
  fallback: () => Rest,
): Value | Rest {
  const unreadableBefore = unreadable?.length ?? 0
  try {
    const value = codec.fromJson(json, unreadable)
    for (let i = unreadableBefore; unreadable && i < unreadable.length; i++)
      unreadable[i] = `${path}.${unreadable[i]}`
    return value
  } catch (error) {
    if (!unreadable) throw new TypeError(`${path}: ${(error as Error).message}`)
    unreadable.splice(unreadableBefore, unreadable.length, path)
    return fallback()
  }
}
