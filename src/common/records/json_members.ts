/** The members of a JSON object as they were written: each key with its value's own text. */
export type JsonMembers = readonly (readonly [key: string, json: string])[]

const tokens = /"[^"\\]*(?:\\.[^"\\]*)*"|[{}[\],:]|[^\s"{}[\],:]+/g

/**
 * Takes an object's text apart without reading its values. A parsed object would move keys such as "2" to the front
 * and round numbers beyond 2^53, and what a newer version of the diary wrote must come back as it was.
 * Of a text that breaks off it answers the members that are whole.
 */
export function jsonMembers(text: string): JsonMembers {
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

export function jsonOfMembers(members: JsonMembers): string {
  return `{${members.map(([key, json]) => `${JSON.stringify(key)}:${json}`).join(',')}}`
}

/** The value of a JSON text, or nothing when it is none. */
export function tryParseJson(text: string): unknown {
  // Most rows have nothing there, and an error for each would take longer than all the rest of reading them.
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
