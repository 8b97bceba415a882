import { parseInserts } from './body_inserts.ts'
import { PlainTextBody } from './plain_text_body.ts'

/**
 * Returns a body from another device in a form that every app version can read. If it can't be parsed, it becomes the text of a
 * new document.
 */
export const toValidBody = (body: string): string => (parseInserts(body) ? body : PlainTextBody.of(body))
