import { insertsOf } from './insert.ts'

/** A body that came from elsewhere, as every diary can read it. What is no document becomes one with that text. */
export const wholeBody = (body: string): string =>
  insertsOf(body) ? body : JSON.stringify([{ insert: `${body}\n` }])
