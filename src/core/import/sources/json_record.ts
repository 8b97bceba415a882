import { AppException } from '#common/errors/error_with_reason.ts'
import { isJsonObject } from '#common/records/json_members.ts'

export type Json = Readonly<Record<string, unknown>>

/**
 * Reads the members of a JSON object and checks their types. A missing member is read as an empty value. Throws if a member has
 * another type, or if the record isn't an object.
 */
export class JsonRecord {
  readonly #members: Json

  constructor(record: unknown) {
    if (!isJsonObject(record)) throw new AppException('A record is not an object', 'errorNotReadable')
    this.#members = record
  }

  text(key: string): string {
    return this.#value(key, 'string', '')
  }

  number(key: string): number {
    return Math.trunc(this.#value(key, 'number', 0))
  }

  boolean(key: string): boolean {
    return this.#value(key, 'boolean', false)
  }

  list(key: string): readonly unknown[] {
    const found = this.#members[key] ?? []
    if (!Array.isArray(found)) throw new AppException(`"${key}" is not a list`, 'errorNotReadable')
    return found
  }

  texts(key: string): readonly string[] {
    return this.list(key).map((text) => {
      if (typeof text !== 'string')
        throw new AppException(`"${key}" contains other values than strings`, 'errorNotReadable')
      return text
    })
  }

  #value<Value>(key: string, type: string, missing: Value): Value {
    const found = this.#members[key] ?? missing
    if (typeof found !== type) throw new AppException(`"${key}" is not a ${type}`, 'errorNotReadable')
    return found as Value
  }
}
