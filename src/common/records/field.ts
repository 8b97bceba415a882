import { isJsonObject } from './json_members.ts'

/** One kind of value: how it is read from JSON and written as JSON. */
export interface Kind<Value> {
  /**
   * Throws when the value is of another type. Where `lost` is given, it goes on without the parts that it can't
   * read, and names them there.
   */
  fromJson(json: unknown, lost?: string[]): Value
  toJsonText(value: Value): string
  /** Replaces the secrets in a value. Their places are those of their fields, as "aliSyncConfig.accessToken". */
  mapSecrets?(value: Value, change: ChangeSecret): Value
}

export type ChangeSecret = (place: string, secret: string) => string

/** One field as its record declares it. `Optional` says whether JSON and new records may leave it out. */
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

  /** Missing or null counts as this value. */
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

  /** Null, and then its key stays out of the JSON form. */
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

/** 3.0 and not 3, so that everybody reads it as a real number. */
const realText = (value: number) => (Number.isInteger(value) ? value.toFixed(1) : JSON.stringify(value))

const realKind: Kind<number> = { fromJson: readNumber, toJsonText: realText }

const integerKind = plain((json) => Math.trunc(readNumber(json)))

export const text = () => new Field<string, false>(textKind, false)

/** A token or a password, which belongs into the secret store. */
export const secret = () =>
  new Field<string, false>({ ...textKind, mapSecrets: (value, change) => change('', value) }, false)

export const boolean = () => new Field<boolean, false>(booleanKind, false)
export const real = () => new Field<number, false>(realKind, false)

/** A fraction is cut off. */
export const integer = <Value extends number = number>() =>
  new Field<Value, false>(integerKind as unknown as Kind<Value>, false)

/** Values of one kind under names of any kind. */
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

/** Whatever JSON can say. */
export const json = () =>
  new Field<unknown, false>(
    plain((value) => value),
    false,
  )

/** A 32-bit ARGB colour. Some write it with a sign. */
export const argb = () =>
  new Field<number, false>(
    plain((json) => Math.trunc(readNumber(json)) >>> 0),
    false,
  )

/** A name out of a few. */
export const oneOf = <const Name extends string>(names: readonly Name[]) =>
  new Field<Name, false>(
    plain((json) => {
      const name = names.find((known) => known === json)
      if (name === undefined) throw new TypeError(`none of ${names.join(', ')}`)
      return name
    }),
    false,
  )

/** A record within the record. */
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

/** A field that the JSON form doesn't have. */
export const unwritten = <Value>(value: Value) =>
  new Field<Value, true>({ fromJson: () => value, toJsonText: () => 'null' }, true, value, 'never')

/**
 * Reads one part of a larger value. What can't be read is an error that names its place, or, where `lost` collects
 * such places, whatever `otherwise` answers.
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
