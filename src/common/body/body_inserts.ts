import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { LosslessJson } from './lossless_json.ts'

/** An operation of a stored body: text, or an embed as an object whose key is its kind, with its formats. */
export interface BodyInsert {
  readonly insert: string | Readonly<Record<string, unknown>>
  readonly attributes?: Readonly<Record<string, unknown>>
}

/** Returns the list of operations in a parsed body. Some app versions stored it as the member "ops" of an object. */
const operationsIn = (document: unknown): unknown => (isJsonObject(document) ? document.ops : document)

/**
 * Returns the operations of a body, with numbers for `LosslessJson.stringify`. Throws if the body isn't JSON; the operations
 * aren't checked.
 */
export const parseExactInserts = (body: string) =>
  operationsIn(LosslessJson.parse(body)) as readonly BodyInsert[]

/** Returns the operations of a stored body, or undefined if it can't be read. */
export function parseInserts(body: string): readonly BodyInsert[] | undefined {
  if (body.trim() === '') return []
  const operations = operationsIn(tryParseJson(body))
  return Array.isArray(operations) && operations.every(isInsert) ? operations : undefined
}

function isInsert(operation: unknown): operation is BodyInsert {
  return isJsonObject(operation) && (typeof operation.insert === 'string' || isJsonObject(operation.insert))
}
