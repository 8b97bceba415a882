/** A page that was saved, as the log beside the file notes it. */
export interface SavedPage {
  /** Nobody knows it any more where the note is lost. */
  readonly number: number | undefined
  readonly bytes: Buffer
  /** With those before it, it was one change. */
  readonly isLast: boolean
  /** Whether it was saved with this content. */
  was(content: Buffer): boolean
}

/** Stands before all pages, and a note before each of them. */
const headLength = 32
const noteLength = 24

/** All pages of a log, also those behind a bad spot. None was saved of what an earlier log has left at its end. */
export function savedPages(log: Buffer): SavedPage[] {
  const head = log.subarray(0, headLength)
  const isHeadWhole = hasWholeHead(log)
  const length = noteLength + (isHeadWhole ? head.readUInt32BE(8) : 4096)
  const count = Math.floor((log.length - headLength) / length)
  if (count < 1) return []
  // The pages of one log have the same mark, and the sum of each goes on from the one before it.
  const mark = isHeadWhole ? head.subarray(16, 24) : log.subarray(headLength + 8, headLength + 16)
  let before = isHeadWhole ? head.subarray(24) : undefined
  return Array.from({ length: count }, (_, index) => {
    const start = headLength + index * length
    const note = log.subarray(start, start + noteLength)
    const bytes = log.subarray(start + noteLength, start + length)
    const isOurs = note.subarray(8, 16).equals(mark)
    const last = before
    before = isOurs ? note.subarray(16) : undefined
    return {
      number: isOurs ? note.readUInt32BE(0) : undefined,
      bytes,
      isLast: isOurs && note.readUInt32BE(4) > 0,
      // Nothing speaks against a page behind a note that is lost.
      was: (content) =>
        isOurs &&
        (last ? sumOf(last, note.subarray(0, 8), content).equals(note.subarray(16)) : content === bytes),
    }
  })
}

/** Without it SQLite takes the whole log for an empty one. */
export function hasWholeHead(log: Buffer): boolean {
  const sum = log.subarray(24, headLength)
  return (
    sum.length === 8 &&
    log.readUInt32BE(0) === 0x377f0682 &&
    sumOf(Buffer.alloc(8), log.subarray(0, 24)).equals(sum)
  )
}

function sumOf(before: Buffer, ...parts: readonly Buffer[]): Buffer {
  let [one, other] = [before.readUInt32BE(0), before.readUInt32BE(4)]
  for (const part of parts) {
    for (let place = 0; place < part.length; place += 8) {
      one = (one + part.readUInt32LE(place) + other) >>> 0
      other = (other + part.readUInt32LE(place + 4) + one) >>> 0
    }
  }
  const sum = Buffer.alloc(8)
  sum.writeUInt32BE(one)
  sum.writeUInt32BE(other, 4)
  return sum
}
