import { AppException } from '#common/errors/app_exception.ts'

/** Nobody has written as many entries, or a longer one; but a small archive can unfold into them and fill the memory. */
const mostPieces = 1_000_000
const longestPiece = 8 << 20

const [quote, comma, backslash] = [0x22, 0x2c, 0x5c]
const [listBegins, listEnds, objectBegins, objectEnds] = [0x5b, 0x5d, 0x7b, 0x7d]

/**
 * The elements of a list, each as a text to be parsed by itself: so a damaged one costs no other, and what follows a text
 * that breaks off is all that is lost. Nothing when the text is no list.
 */
export function splitJsonArray(text: string): readonly string[] | undefined {
  return text.trimStart().startsWith('[') ? piecesOf(text) : undefined
}

/** The members of an object in the same way, by their names. An empty text is an empty object. */
export function splitJsonObject(text: string): ReadonlyMap<string, string> | undefined {
  if (text.trim() === '') return new Map()
  if (!text.trimStart().startsWith('{')) return undefined
  return new Map(
    piecesOf(text).map((piece) => {
      const start = piece.indexOf('"')
      const end = endOfText(piece, start)
      return [String(parsePiece(piece.slice(start, end + 1))), piece.slice(piece.indexOf(':', end) + 1)]
    }),
  )
}

export function parsePiece(text: string): unknown {
  if (text.length > longestPiece) throw new AppException('A record is too long', 'errorFileDamaged')
  try {
    return JSON.parse(text)
  } catch {
    throw new AppException('A text is no JSON', 'errorFileDamaged')
  }
}

function piecesOf(text: string): string[] {
  const pieces: string[] = []
  let start = text.search(/\S/) + 1
  let depth = 0
  let at = start
  const take = () => {
    if (pieces.push(text.slice(start, at)) > mostPieces) {
      throw new AppException('A text has too many records', 'errorFileDamaged')
    }
    start = at + 1
  }
  for (; at < text.length; at++) {
    const sign = text.charCodeAt(at)
    if (sign === quote) at = endOfText(text, at)
    else if (sign === comma && depth === 0) take()
    else if (sign === listBegins || sign === objectBegins) depth++
    else if ((sign === listEnds || sign === objectEnds) && depth-- === 0) {
      if (text.slice(start, at).trim() !== '') take()
      return pieces
    }
  }
  // It breaks off here. The last piece fails when it is parsed, and somebody hears of it.
  take()
  return pieces
}

/** Where the text ends that begins with the quotation mark at `start`. */
function endOfText(text: string, start: number): number {
  for (let end = start; ; ) {
    end = text.indexOf('"', end + 1)
    if (end < 0) return text.length
    let before = end
    while (text.charCodeAt(before - 1) === backslash) before--
    if ((end - before) % 2 === 0) return end
  }
}
