type Attributes = Readonly<Record<string, string | number | boolean>>

interface Operation {
  readonly insert: string
  readonly attributes?: Attributes
}

/** Words, or words that look different from the rest of their line. */
type Piece = string | readonly [words: string, look: Attributes]

/** One line of an entry's body: what formats it as a whole, then its pieces. */
export function line(format: Attributes, ...pieces: readonly Piece[]): Operation[] {
  const words = pieces.map((piece) => (typeof piece === 'string' ? operation(piece) : operation(...piece)))
  return [...words, operation('\n', format)]
}

/** The body as the editor would store it: what looks the same and touches is one piece. */
export function bodyOf(lines: readonly Operation[][]): string {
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
