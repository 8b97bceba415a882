import { bodyFromPlainText } from './body_from_plain_text.ts'
import { parseInserts } from './body_inserts.ts'

/**
 * Returns an entry's body that came from another device in a form that every app version can read. If it can't be parsed, it
 * becomes the plain text of a new document.
 */
export const validBodyOrPlainText = (body: string): string =>
  parseInserts(body) ? body : bodyFromPlainText(body)
