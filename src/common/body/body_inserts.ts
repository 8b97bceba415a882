import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { LosslessJson } from './lossless_json.ts'

/**
 * One operation of an entry's stored body: a piece of text with its formats, or an embed such as an image. An embed is an
 * object whose key is its kind.
 */
export interface BodyInsert {
  readonly insert: string | Readonly<Record<string, unknown>>
  readonly attributes?: Readonly<Record<string, unknown>>
}

/** Returns the list of operations in a parsed body. Some app versions stored the list as the member "ops" of an object. */
const operationsIn = (document: unknown): unknown => (isJsonObject(document) ? document.ops : document)

/**
 * Returns the operations of an entry's body, with numbers as `LosslessJson.parse` returns them. Throws if the body isn't JSON,
 * but doesn't check the operations.
 */
export const parseInsertsLosslessly = (body: string) =>
  operationsIn(LosslessJson.parse(body)) as readonly BodyInsert[]

/** Returns the operations of an entry's stored body (pieces of text and embeds), or undefined if the body can't be read. */
export function parseInserts(body: string): readonly BodyInsert[] | undefined {
  if (body.trim() === '') return []
  const operations = operationsIn(tryParseJson(body))
  return Array.isArray(operations) && operations.every(isInsert) ? operations : undefined
}

function isInsert(operation: unknown): operation is BodyInsert {
  return isJsonObject(operation) && (typeof operation.insert === 'string' || isJsonObject(operation.insert))
}
