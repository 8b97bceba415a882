import type { Page, Pages } from './pages.ts'

/** Whole numbers come as `bigint`, so that they are written back as what they were. */
export type StoredValue = string | number | bigint | Buffer | null

export interface StoredRow {
  readonly rowid: number
  readonly values: readonly StoredValue[]
  /** The pages on which it goes on, where it found no room in its own. */
  readonly others: readonly number[]
  /** How many of those are lost, because the one before them is. */
  readonly lost: number
  /** Otherwise it may have been deleted, or be an older copy. */
  readonly isListed: boolean
}

/** Where a row goes on that needs so many more pages, and has lost its way to them. */
export type FindEnd = (length: number) => number | undefined

/** The rows of a page. Where it can't say any more where they begin, whatever is a row to its last byte may be one. */
export function rowsOn(pages: Pages, { bytes, kind, places }: Page, findEnd: FindEnd): StoredRow[] {
  const listed = places.map((place) => rowAt(pages, bytes, place, findEnd))
  const isWhole = kind && !listed.includes(undefined)
  const others = isWhole ? [] : Array.from(bytes, (_, place) => rowAt(pages, bytes, place))
  return [...listed, ...others].filter((row) => row !== undefined)
}

/** What an index holds: its columns, and last the number of the row. */
export function indexedOn(pages: Pages, { bytes, kind, places }: Page): (readonly StoredValue[])[] {
  return places.flatMap((place) => {
    const [length, start] = numberAt(bytes, kind === 'index branch' ? place + 4 : place)
    const values = start + length <= pages.size && valuesOf(bytes.subarray(start, start + length))
    return values ? [values] : []
  })
}

/** The row that begins there, or nothing when anything about it can't be so. Only a listed one may lack its end. */
function rowAt(pages: Pages, bytes: Buffer, place: number, findEnd?: FindEnd): StoredRow | undefined {
  const [length, afterLength] = numberAt(bytes, place)
  const [rowid, start] = numberAt(bytes, afterLength)
  const room = pages.size - 4
  if (length < 2 || length > room * pages.count) return undefined
  const end = start + lengthInPage(pages.size, length)
  const rest = Math.ceil((length - end + start) / room)
  const others = rest > 0 && end <= room ? chain(pages, bytes.readUInt32BE(end), rest, findEnd) : []
  const parts = [bytes.subarray(start, end), ...others.map(({ text }) => text)]
  const values = valuesOf(Buffer.concat(parts, length))
  const lost = rest - others.length
  const isListed = findEnd !== undefined
  // What was written over an old copy begins with the kinds of its values, which no text of a person holds.
  const isOld = lost > 0 || values?.some((value) => typeof value === 'string' && /[\0-\b]/.test(value))
  return values && (isListed || !isOld)
    ? { rowid, values, others: others.map(({ number }) => number), lost, isListed }
    : undefined
}

/** What finds no room in a page goes on in others, of which each but the last names the next. */
function chain(pages: Pages, first: number, length: number, findEnd: FindEnd = () => undefined) {
  const isPage = (number: number) => number > 1 && number <= pages.count
  const others: { number: number; text: Buffer }[] = []
  for (let next = first; others.length < length; ) {
    const number = isPage(next) ? next : findEnd(length - others.length)
    if (!number) break
    const { bytes } = pages.at(number)
    next = bytes.readUInt32BE(0)
    const isWhole = others.length === length - 1 ? next === 0 : isPage(next)
    others.push({ number, text: isWhole ? bytes.subarray(4) : Buffer.alloc(pages.size - 4) })
  }
  return others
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
