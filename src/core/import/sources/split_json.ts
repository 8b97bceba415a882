import { AppException } from '#common/errors/error_with_reason.ts'

/** Maximum number of records in a JSON text. A small archive can unpack into so many records that they fill the memory. */
const maxPieces = 1_000_000
const maxPieceLength = 8 << 20

const [quote, comma, backslash] = [0x22, 0x2c, 0x5c]
const [listBegins, listEnds, objectBegins, objectEnds] = [0x5b, 0x5d, 0x7b, 0x7d]

/**
 * Returns the elements of a JSON list, each as a JSON text. They are parsed one by one, so that a damaged element doesn't
 * affect the others, and a truncated text loses only its end. Returns undefined if the text isn't a list.
 */
export function splitJsonArray(text: string): readonly string[] | undefined {
  return text.trimStart().startsWith('[') ? splitElements(text) : undefined
}

/**
 * Returns the members of a JSON object by name, each as a JSON text. An empty text counts as an empty object. Returns undefined
 * if the text isn't an object.
 */
export function splitJsonObject(text: string): ReadonlyMap<string, string> | undefined {
  if (text.trim() === '') return new Map()
  if (!text.trimStart().startsWith('{')) return undefined
  return new Map(
    splitElements(text).map((piece) => {
      const start = piece.indexOf('"')
      const end = findStringEnd(piece, start)
      return [String(parseJsonPiece(piece.slice(start, end + 1))), piece.slice(piece.indexOf(':', end) + 1)]
    }),
  )
}

export function parseJsonPiece(text: string): unknown {
  if (text.length > maxPieceLength) throw new AppException('A record is too long', 'errorFileDamaged')
  try {
    return JSON.parse(text)
  } catch {
    throw new AppException('A text is not valid JSON', 'errorFileDamaged')
  }
}

function splitElements(text: string): string[] {
  const pieces: string[] = []
  let start = text.search(/\S/) + 1
  let depth = 0
  let at = start
  const addPiece = () => {
    if (pieces.push(text.slice(start, at)) > maxPieces) {
      throw new AppException('A text has too many records', 'errorFileDamaged')
    }
    start = at + 1
  }
  for (; at < text.length; at++) {
    const character = text.charCodeAt(at)
    if (character === quote) at = findStringEnd(text, at)
    else if (character === comma && depth === 0) addPiece()
    else if (character === listBegins || character === objectBegins) depth++
    else if ((character === listEnds || character === objectEnds) && depth-- === 0) {
      if (text.slice(start, at).trim() !== '') addPiece()
      return pieces
    }
  }
  // The JSON text is truncated. Its last part will fail to parse, so that the loss is logged.
  addPiece()
  return pieces
}

/** Returns the position of the quotation mark that ends the string beginning at `start`. */
function findStringEnd(text: string, start: number): number {
  for (let end = start; ; ) {
    end = text.indexOf('"', end + 1)
    if (end < 0) return text.length
    let before = end
    while (text.charCodeAt(before - 1) === backslash) before--
    if ((end - before) % 2 === 0) return end
  }
}
