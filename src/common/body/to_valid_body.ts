import { insertsOf } from './insert.ts'
import { PlainBody } from './plain_body.ts'

/** A body that came from elsewhere, as every diary can read it. What is no document becomes one with that text. */
export const toValidBody = (body: string): string => (insertsOf(body) ? body : PlainBody.of(body))
