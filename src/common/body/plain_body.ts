import { insertsOf } from './insert.ts'

/** A comment is a text without formats. As a body it can be merged like any other. */
export const PlainBody = {
  of: (text: string): string => JSON.stringify([{ insert: `${text}\n` }]),

  textOf: (body: string): string =>
    (insertsOf(body) ?? [])
      .map(({ insert }) => insert)
      .join('')
      .slice(0, -1),
}
