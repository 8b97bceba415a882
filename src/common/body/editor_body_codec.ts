import Delta, { type Op } from 'quill-delta'
import { parseInsertsLosslessly } from './body_inserts.ts'
import { LosslessJson, numberOf } from './lossless_json.ts'

type Values = Readonly<Record<string, unknown>>
type FormatChecks = Readonly<Record<string, (value: unknown) => boolean>>

const isTrue = (value: unknown) => value === true
const isNonEmptyText = (value: unknown) => typeof value === 'string' && value !== ''
const isPositiveInteger = (value: unknown) => Number.isInteger(value) && Number(value) > 0
const isPositiveNumber = (value: unknown) => numberOf(value) > 0

/**
 * Text formats that the editor returns unchanged. `lineFormats` are those of lines. All other formats are stored as JSON in the
 * attribute "keep" of a text or "keepLine" of a line, so that they aren't lost.
 */
const textFormats: FormatChecks = {
  bold: isTrue,
  italic: isTrue,
  underline: isTrue,
  strike: isTrue,
  color: isNonEmptyText,
  background: isNonEmptyText,
  link: isNonEmptyText,
  size: isPositiveNumber,
}
const lineFormats: FormatChecks = {
  blockquote: isTrue,
  align: isNonEmptyText,
  list: isNonEmptyText,
  header: isPositiveInteger,
  indent: isPositiveInteger,
}

/**
 * Converts an entry's stored body to a document for the editor, and back. Opening and saving doesn't change the content, even
 * if another app version wrote it. Positions in the text stay the same, because each embed becomes one "card".
 */
export const EditorBodyCodec = {
  /**
   * Converts a stored body to a document for the editor. A body that can't be parsed is shown as plain text, so that the user
   * doesn't overwrite text that they can't see.
   */
  decode(body: string): Delta {
    if (body.trim() === '') return new Delta().insert('\n')
    try {
      const document = (parseInsertsLosslessly(body) as Op[]).reduce(appendOperation, new Delta())
      return document.length() > 0 ? document : document.insert('\n')
    } catch {
      return appendText(new Delta(), `${body}\n`)
    }
  },

  encode(document: Delta): string {
    const stored = document.reduce((delta, { insert, attributes }) => {
      if (typeof insert !== 'string') return delta.push(JSON.parse(String(insert?.card)) as Op)
      const { keep, keepLine, ...shown } = attributes ?? {}
      return delta.insert(insert, { ...shown, ...(JSON.parse(String(keep ?? keepLine ?? '{}')) as Values) })
    }, new Delta())
    return LosslessJson.stringify(stored.ops)
  },

  /** Whether the editor's document is a single line without text or embeds, whatever the format of the line. */
  isEmpty: (document: Delta): boolean =>
    document.length() <= 1 && typeof document.ops[0]?.insert !== 'object',
}

function appendOperation(delta: Delta, operation: Op): Delta {
  const { insert, attributes } = operation
  if (typeof insert === 'string') return appendText(delta, insert, attributes)
  if (typeof insert !== 'object' || insert === null) throw new TypeError('not a document')
  return delta.insert({ card: JSON.stringify(operation) })
}

function appendText(delta: Delta, text: string, attributes?: Values): Delta {
  for (const part of text.split(/([\n\r])/)) {
    // A "\r" within a text becomes an embed, because the editor would turn it into a line break.
    if (part === '\r') delta.insert({ card: JSON.stringify({ insert: part, attributes }) })
    else
      delta.insert(
        part,
        part === '\n'
          ? keepOtherFormats(attributes, lineFormats, 'keepLine')
          : keepOtherFormats(attributes, textFormats, 'keep'),
      )
  }
  return delta
}

function keepOtherFormats(
  attributes: Values | null | undefined,
  checks: FormatChecks,
  name: string,
): Record<string, unknown> {
  const isShown = ([key, value]: [string, unknown]) => Object.hasOwn(checks, key) && checks[key]?.(value)
  const entries = Object.entries(attributes ?? {})
  const rest = entries.filter((entry) => !isShown(entry))
  const shown = Object.fromEntries(entries.filter(isShown))
  return rest.length > 0 ? { ...shown, [name]: JSON.stringify(Object.fromEntries(rest)) } : shown
}
