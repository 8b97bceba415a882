import { isJsonObject } from './json_members.ts'

/** Reads and writes values of one type as JSON. */
export interface Codec<Value> {
  /**
   * Throws if the value has another type. If `unreadable` is given, parts that can't be read are left out, and their paths are
   * added to it.
   */
  fromJson(json: unknown, unreadable?: string[]): Value
  toJsonText(value: Value): string
  /** Replaces the secrets in a value. Their paths consist of field names, such as "aliSyncConfig.accessToken". */
  mapSecrets?(value: Value, change: ChangeSecret): Value
}

export type ChangeSecret = (path: string, secret: string) => string

/** A field of a record. `Optional` is true if JSON and new records may leave it out. */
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

  /** Sets the value for a field that is missing or null. */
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

  /** Allows null. The field is then left out of the JSON. */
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

/** Writes 3 as 3.0, so that other devices read it as a floating-point number. */
const floatToJson = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : JSON.stringify(value))

const realCodec: Codec<number> = { fromJson: readNumber, toJsonText: floatToJson }

const integerCodec = jsonCodec((json) => Math.trunc(readNumber(json)))

export const text = () => new Field<string, false>(textCodec, false)

/** A token or password. It must be kept in the secret store. */
export const secret = () =>
  new Field<string, false>({ ...textCodec, mapSecrets: (value, change) => change('', value) }, false)

export const boolean = () => new Field<boolean, false>(booleanCodec, false)
export const real = () => new Field<number, false>(realCodec, false)

/** A whole number. Fractions are cut off. */
export const integer = <Value extends number = number>() =>
  new Field<Value, false>(integerCodec as unknown as Codec<Value>, false)

/** An object with any keys, whose values all have the same type. */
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

/** Any JSON value. */
export const json = () =>
  new Field<unknown, false>(
    jsonCodec((value) => value),
    false,
  )

/** A 32-bit ARGB colour. It may also be stored as a negative number. */
export const argb = () =>
  new Field<number, false>(
    jsonCodec((json) => Math.trunc(readNumber(json)) >>> 0),
    false,
  )

/** One of a list of names. */
export const oneOf = <const Name extends string>(names: readonly Name[]) =>
  new Field<Name, false>(
    jsonCodec((json) => {
      const name = names.find((known) => known === json)
      if (name === undefined) throw new TypeError(`none of ${names.join(', ')}`)
      return name
    }),
    false,
  )

/** A record within a record. */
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

/** A field that is never written to JSON. */
export const transient = <Value>(value: Value) =>
  new Field<Value, true>({ fromJson: () => value, toJsonText: () => 'null' }, true, value, 'never')

/**
 * Reads a part of a larger value. If that fails, throws an error that names the part's path. If `unreadable` is given, adds the
 * path to it instead and returns the result of `fallback`.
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
