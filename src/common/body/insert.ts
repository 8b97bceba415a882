import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { ExactJson } from './exact_json.ts'

/** A piece of a stored body: text, or an embed under the name of its kind, with the formats that it bears. */
export interface Insert {
  readonly insert: string | Readonly<Record<string, unknown>>
  readonly attributes?: Readonly<Record<string, unknown>>
}

/** The list in a parsed body. Some versions have stored it as the member "ops" of an object. */
const listIn = (document: unknown): unknown => (isJsonObject(document) ? document.ops : document)

/** The pieces of a body that is readable, with numbers for `ExactJson.stringify`. */
export const exactInsertsOf = (body: string) => listIn(ExactJson.parse(body)) as readonly Insert[]

/** The pieces of a stored body in their order, or nothing when it is no readable body. */
export function insertsOf(body: string): readonly Insert[] | undefined {
  if (body.trim() === '') return []
  const operations = listIn(tryParseJson(body))
  return Array.isArray(operations) && operations.every(isInsert) ? operations : undefined
}

function isInsert(operation: unknown): operation is Insert {
  return isJsonObject(operation) && (typeof operation.insert === 'string' || isJsonObject(operation.insert))
}
