/** The members of a JSON object: each key with its value, which is kept as the JSON text in which it was written. */
export type JsonMembers = readonly (readonly [key: string, json: string])[]

const tokens = /"[^"\\]*(?:\\.[^"\\]*)*"|[{}[\],:]|[^\s"{}[\],:]+/g

/**
 * Splits the text of a JSON object into its members without parsing their values, because what a newer app version has written
 * must be stored again without changes. `JSON.parse` would move keys such as "2" to the front and round numbers beyond 2^53. If
 * the text is truncated, returns the complete members.
 */
export function splitJsonMembers(text: string): JsonMembers {
  const members = new Map<string, string>()
  let depth = 0
  let key: string | undefined
  let value = ''
  for (const token of text.match(tokens) ?? []) {
    if (token === '}' || token === ']') depth--
    if (depth === 0 || (depth === 1 && token === ',')) {
      if (key !== undefined) members.set(key, value)
      key = undefined
      value = ''
    } else if (depth === 1 && token === ':') {
      key = tryParseJson(value) as string | undefined
      value = ''
    } else {
      value += token
    }
    if (token === '{' || token === '[') depth++
  }
  return [...members]
}

export function joinJsonMembers(members: JsonMembers): string {
  return `{${members.map(([key, json]) => `${JSON.stringify(key)}:${json}`).join(',')}}`
}

/** Parses a JSON text. Returns undefined if the text is invalid. */
export function tryParseJson(text: string): unknown {
  // Most database rows have an empty text where JSON can be. If `JSON.parse` threw an exception for each, this would take
  // longer than everything else about reading the rows.
  if (text === '') return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export function isJsonObject(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
