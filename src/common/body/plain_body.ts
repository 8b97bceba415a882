import { insertsOf } from './insert.ts'

/** A text without formats as a body. So a comment can be merged like an entry. */
export const PlainBody = {
  of: (text: string): string => JSON.stringify([{ insert: `${text}\n` }]),

  textOf: (body: string): string =>
    (insertsOf(body) ?? [])
      .map(({ insert }) => insert)
      .join('')
      .slice(0, -1),
}
