import { parseInserts } from './body_inserts.ts'

/** Converts text without formats to a body, and back. A comment can then be merged like an entry. */
export const PlainTextBody = {
  of: (text: string): string => JSON.stringify([{ insert: `${text}\n` }]),

  textOf: (body: string): string =>
    (parseInserts(body) ?? [])
      .map(({ insert }) => insert)
      .join('')
      .slice(0, -1),
}
