type Attributes = Readonly<Record<string, string | number | boolean>>

interface Operation {
  readonly insert: string
  readonly attributes?: Attributes
}

/** Part of a line: plain text, or text with its own format. */
type Piece = string | readonly [words: string, look: Attributes]

/** Creates one line of an entry's text. `format` applies to the whole line. */
export function richTextLine(format: Attributes, ...pieces: readonly Piece[]): Operation[] {
  const words = pieces.map((piece) => (typeof piece === 'string' ? operation(piece) : operation(...piece)))
  return [...words, operation('\n', format)]
}

/**
 * Returns the JSON of an entry with these lines, as the editor would store it: neighbouring texts with the same format are
 * joined.
 */
export function richTextFromLines(lines: readonly Operation[][]): string {
  const body: Operation[] = []
  for (const next of lines.flat()) {
    const last = body.at(-1)
    if (last && JSON.stringify(last.attributes) === JSON.stringify(next.attributes)) {
      body[body.length - 1] = { ...last, insert: last.insert + next.insert }
    } else {
      body.push(next)
    }
  }
  return JSON.stringify(body)
}

function operation(insert: string, look: Attributes = {}): Operation {
  return Object.keys(look).length === 0 ? { insert } : { insert, attributes: look }
}
