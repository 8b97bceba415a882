import { insertsOf } from './insert.ts'

/** Converts text without formats to a body, and back. A comment can then be merged like an entry. */
export const PlainBody = {
  of: (text: string): string => JSON.stringify([{ insert: `${text}\n` }]),

  textOf: (body: string): string =>
    (insertsOf(body) ?? [])
      .map(({ insert }) => insert)
      .join('')
      .slice(0, -1),
}
