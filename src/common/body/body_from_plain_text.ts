import { parseInserts } from './body_inserts.ts'

/** Returns the body of an entry that has this text, without formats. */
export const bodyFromPlainText = (text: string): string => JSON.stringify([{ insert: `${text}\n` }])

/** Reverses `bodyFromPlainText`. With both, a comment can be merged like an entry. */
export const plainTextFromBody = (body: string): string =>
  (parseInserts(body) ?? [])
    .map(({ insert }) => insert)
    .join('')
    .slice(0, -1)
