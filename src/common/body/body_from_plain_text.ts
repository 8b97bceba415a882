import { parseInserts } from './body_inserts.ts'

/** Converts plain text to the body of an entry without formats. */
export const bodyFromPlainText = (text: string): string => JSON.stringify([{ insert: `${text}\n` }])

/** Converts a body from `bodyFromPlainText` back to plain text. With both functions, a comment can be merged like an entry. */
export const plainTextFromBody = (body: string): string =>
  (parseInserts(body) ?? [])
    .map(({ insert }) => insert)
    .join('')
    .slice(0, -1)
