import type { Page, Pages } from './pages.ts'

/** Whole numbers come as `bigint`, so that they are written back as what they were. */
export type StoredValue = string | number | bigint | Buffer | null

export interface StoredRow {
  readonly rowid: number
  readonly values: readonly StoredValue[]
  /** The pages on which it goes on, where it found no room in its own. */
  readonly others: readonly number[]
  /** Otherwise it may have been deleted, or be an older copy. */
  readonly isListed: boolean
}

/** The rows of a page. Where it can't say any more where they begin, whatever is a row to its last byte may be one. */
export function rowsOn(pages: Pages, { bytes, kind, places }: Page): StoredRow[] {
  const listed = places.map((place) => rowAt(pages, bytes, place, true))
  const isWhole = kind && !listed.includes(undefined)
  const others = isWhole ? [] : Array.from(bytes, (_, place) => rowAt(pages, bytes, place, false))
  return [...listed, ...others].filter((row) => row !== undefined)
}

/** The row that begins there, or nothing when anything about it can't be so. */
function rowAt(pages: Pages, bytes: Buffer, place: number, isListed: boolean): StoredRow | undefined {
  const [length, afterLength] = numberAt(bytes, place)
  const [rowid, start] = numberAt(bytes, afterLength)
  const others: number[] = []
  const record = recordAt(pages, bytes, start, length, others)
  const values = record && valuesOf(record)
  // What was written over it since begins with the kinds of its values, which no text of a person holds.
  const isOverwritten =
    !isListed && values?.some((value) => typeof value === 'string' && /[\0-\b]/.test(value))
  return values && !isOverwritten ? { rowid, values, others, isListed } : undefined
}

/** What finds no room in the page goes on in others, of which each names the next. */
function recordAt(
  pages: Pages,
  bytes: Buffer,
  start: number,
  length: number,
  others: number[],
): Buffer | undefined {
  const room = pages.size - 4
  if (!(length > 1 && length <= room * pages.count)) return undefined
  const here = lengthInPage(pages.size, length)
  const parts = [bytes.subarray(start, start + here)]
  let next = here < length ? bytes.readUInt32BE(Math.min(start + here, room)) : 0
  for (let left = length - here; left > 0; left -= room) {
    if (next < 2 || next > pages.count) return undefined
    others.push(next)
    const more = pages.at(next).bytes
    parts.push(more.subarray(4, 4 + Math.min(left, room)))
    next = more.readUInt32BE(0)
  }
  const record = Buffer.concat(parts)
  return next === 0 && record.length === length ? record : undefined
}

function lengthInPage(size: number, length: number): number {
  if (length <= size - 35) return length
  const least = Math.floor(((size - 12) * 32) / 255) - 23
  const evenly = least + ((length - least) % (size - 4))
  return evenly <= size - 35 ? evenly : least
}

/** A record begins with the kinds of its values, which also say how long each is. */
function valuesOf(record: Buffer): StoredValue[] | undefined {
  const [headLength, afterLength] = numberAt(record, 0)
  const values: StoredValue[] = []
  let start = headLength
  for (let place = afterLength; place < headLength; ) {
    const [kind, next] = numberAt(record, place)
    const length = kind < 12 ? (lengths[kind] ?? Number.NaN) : Math.floor((kind - 12) / 2)
    // Also where the kind is none.
    if (!(start + length <= record.length)) return undefined
    values.push(valueIn(kind, record.subarray(start, start + length)))
    place = next
    start += length
  }
  return start === record.length ? values : undefined
}

/** Of the kinds that don't say it themselves. */
const lengths = [0, 1, 2, 3, 4, 6, 8, 8, 0, 0]

function valueIn(kind: number, bytes: Buffer): StoredValue {
  if (kind === 0) return null
  if (kind === 6) return bytes.readBigInt64BE()
  if (kind === 7) return bytes.readDoubleBE()
  if (kind < 7) return BigInt(bytes.readIntBE(0, bytes.length))
  if (kind < 12) return BigInt(kind - 8)
  return kind % 2 ? bytes.toString() : bytes
}

/** Seven bits of each byte belong to the number, the eighth says whether it goes on. Answers also where it ends. */
function numberAt(bytes: Buffer, place: number): [number: number, end: number] {
  let number = 0
  for (let index = place; index < place + 8; index++) {
    const byte = bytes[index] ?? 0
    number = number * 128 + (byte & 127)
    if (byte < 128) return [number, index + 1]
  }
  return [number * 256 + (bytes[place + 8] ?? 0), place + 9]
}
