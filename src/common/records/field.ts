import { isJsonObject } from './json_members.ts'

/** A type of values: how it is read from JSON and written as JSON. */
export interface Kind<Value> {
  /**
   * Throws if the value has another type. If `lost` is given, parts that can't be read are left out, and their paths are added
   * to it.
   */
  fromJson(json: unknown, lost?: string[]): Value
  toJsonText(value: Value): string
  /** Replaces the secrets in a value. Their paths consist of field names, such as "aliSyncConfig.accessToken". */
  mapSecrets?(value: Value, change: ChangeSecret): Value
}

export type ChangeSecret = (place: string, secret: string) => string

/** A field of a record. `Optional` is true if JSON and new records may leave it out. */
export class Field<Value = unknown, Optional extends boolean = boolean> {
  readonly kind: Kind<Value>
  readonly optional: Optional
  readonly defaultValue: Value | undefined
  readonly #written: 'always' | 'unless null' | 'never'

  constructor(
    kind: Kind<Value>,
    optional: Optional,
    defaultValue?: Value,
    written: 'always' | 'unless null' | 'never' = 'always',
  ) {
    this.kind = kind
    this.optional = optional
    this.defaultValue = defaultValue
    this.#written = written
  }

  /** Sets the value for a field that is missing or null. */
  default(value: Value): Field<Value, true> {
    return new Field<Value, true>(this.kind, true, value)
  }

  isWritten(value: Value): boolean {
    return this.#written === 'always' || (this.#written === 'unless null' && value !== null)
  }

  nullable(): Field<Value | null, true> {
    const { fromJson, toJsonText, mapSecrets } = this.kind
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
    const { kind } = this.nullable()
    return new Field<Value | null, true>(kind, true, null, 'unless null')
  }
}

function plain<Value>(fromJson: (json: unknown) => Value): Kind<Value> {
  return { fromJson, toJsonText: (value) => JSON.stringify(value) }
}

const textKind = plain((json) => {
  if (typeof json !== 'string') throw new TypeError('not a text')
  return json
})

const booleanKind = plain((json) => {
  if (typeof json !== 'boolean') throw new TypeError('not a truth value')
  return json
})

function readNumber(json: unknown): number {
  if (typeof json !== 'number' || !Number.isFinite(json)) throw new TypeError('not a number')
  return json
}

/** Writes 3 as 3.0, so that other devices read it as a floating-point number. */
const realText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : JSON.stringify(value))

const realKind: Kind<number> = { fromJson: readNumber, toJsonText: realText }

const integerKind = plain((json) => Math.trunc(readNumber(json)))

export const text = () => new Field<string, false>(textKind, false)

/** A token or password. It must be kept in the secret store. */
export const secret = () =>
  new Field<string, false>({ ...textKind, mapSecrets: (value, change) => change('', value) }, false)

export const boolean = () => new Field<boolean, false>(booleanKind, false)
export const real = () => new Field<number, false>(realKind, false)

/** Fractions are cut off. */
export const integer = <Value extends number = number>() =>
  new Field<Value, false>(integerKind as unknown as Kind<Value>, false)

/** An object with any keys, whose values all have the same type. */
const mapOf = <Value>({ fromJson }: Kind<Value>) =>
  new Field<Readonly<Record<string, Value>>, false>(
    plain((json) => {
      if (!isJsonObject(json)) throw new TypeError('not a map')
      for (const value of Object.values(json)) fromJson(value)
      return json as Readonly<Record<string, Value>>
    }),
    false,
  )

export const textMap = () => mapOf(textKind)
export const booleanMap = () => mapOf(booleanKind)

/** Any JSON value. */
export const json = () =>
  new Field<unknown, false>(
    plain((value) => value),
    false,
  )

/** A 32-bit ARGB colour. It may also be stored as a negative number. */
export const argb = () =>
  new Field<number, false>(
    plain((json) => Math.trunc(readNumber(json)) >>> 0),
    false,
  )

/** One of a list of names. */
export const oneOf = <const Name extends string>(names: readonly Name[]) =>
  new Field<Name, false>(
    plain((json) => {
      const name = names.find((known) => known === json)
      if (name === undefined) throw new TypeError(`none of ${names.join(', ')}`)
      return name
    }),
    false,
  )

/** A record within a record. */
export const nested = <Value>(kind: Kind<Value>) => new Field<Value, false>(kind, false)

export const listOf = <Value>(kind: Kind<Value>) =>
  new Field<readonly Value[], false>(
    {
      fromJson(json, lost) {
        if (!Array.isArray(json)) throw new TypeError('not a list')
        return json.flatMap((item, index) => readPart(kind, String(index), item, lost, () => []))
      },
      toJsonText: (items) => `[${items.map(kind.toJsonText).join(',')}]`,
    },
    false,
  )

/** A field that is never written to JSON. */
export const unwritten = <Value>(value: Value) =>
  new Field<Value, true>({ fromJson: () => value, toJsonText: () => 'null' }, true, value, 'never')

/**
 * Reads a part of a larger value. If that fails, throws an error that names the part's path. If `lost` is given, adds the path
 * to it instead and returns the result of `otherwise`.
 */
export function readPart<Value, Rest>(
  kind: Kind<Value>,
  place: string,
  json: unknown,
  lost: string[] | undefined,
  otherwise: () => Rest,
): Value | Rest {
  const lostBefore = lost?.length ?? 0
  try {
    const value = kind.fromJson(json, lost)
    for (let i = lostBefore; lost && i < lost.length; i++) lost[i] = `${place}.${lost[i]}`
    return value
  } catch (error) {
    if (!lost) throw new TypeError(`${place}: ${(error as Error).message}`)
    lost.splice(lostBefore, lost.length, place)
    return otherwise()
  }
}
