import { insertsOf } from './insert.ts'
import { PlainBody } from './plain_body.ts'

/**
 * Returns a body from another device in a form that every app version can read. If it can't be parsed, it becomes the text of a
 * new document.
 */
export const toValidBody = (body: string): string => (insertsOf(body) ? body : PlainBody.of(body))
