import type { FileHandle } from 'node:fs/promises'
import { promisify } from 'node:util'
import { crc32, deflateRaw } from 'node:zlib'
import { clamp } from '#common/numbers/clamp.ts'

const deflate = promisify(deflateRaw)

interface Entry {
  readonly name: Buffer
  readonly time: Date
  readonly method: 0 | 8
  readonly checksum: number
  readonly packed: number
  readonly size: number
  readonly start: number
}

/** A number that an older field has no room for stands behind it, and the field is full of ones. */
const full = 0xffff_ffff
const mostEntries = 0xffff

const slash = 0x2f
const folderMark = 0x10

/**
 * Writes a ZIP archive as fast as the disk takes it. Photographs and films are packed already, so they go in as they
 * are: of fifty thousand of them the archive library would make minutes, this makes seconds.
 */
export class ZipWriter {
  readonly #file: FileHandle
  readonly #directory: Buffer[] = []
  readonly #folders = new Set<string>()
  #at = 0
  #waiting: Uint8Array[] = []
  #waitingLength = 0

  constructor(file: FileHandle) {
    this.#file = file
  }

  async addText(name: string, text: string, time: Date): Promise<void> {
    const content = Buffer.from(text)
    const packed = await deflate(content)
    await this.#add({ name, time, method: 8, checksum: crc32(content), size: content.length }, packed)
  }

  async addStored(name: string, content: Uint8Array, time: Date): Promise<void> {
    await this.#add({ name, time, method: 0, checksum: crc32(content), size: content.length }, content)
  }

  /** For files that are too large for the memory: their checksum is known, and written, when they are through. */
  async addPieces(name: string, pieces: AsyncIterable<Uint8Array>, size: number, time: Date): Promise<void> {
    await this.#addFoldersOf(name, time)
    const facts = { name: Buffer.from(name), time, method: 0, size, packed: size, start: this.#at } as const
    await this.#write(localHeader({ ...facts, checksum: 0 }))
    let checksum = 0
    let written = 0
    for await (const piece of pieces) {
      checksum = crc32(piece, checksum)
      written += piece.length
      await this.#write(piece)
    }
    if (written !== size) throw new Error(`${name} changed while it was read`)
    const entry = { ...facts, checksum }
    const header = localHeader(entry)
    await this.#flush()
    await this.#file.write(header, 0, header.length, entry.start)
    this.#directory.push(directoryEntry(entry))
  }

  async end(): Promise<void> {
    const start = this.#at
    await this.#write(Buffer.concat(this.#directory))
    await this.#write(endOfArchive(this.#directory.length, start, this.#at - start))
    await this.#flush()
  }

  async #add(
    { name, ...facts }: Omit<Entry, 'name' | 'packed' | 'start'> & { readonly name: string },
    packed: Uint8Array,
  ): Promise<void> {
    await this.#addFoldersOf(name, facts.time)
    const entry = { ...facts, name: Buffer.from(name), packed: packed.length, start: this.#at }
    await this.#write(localHeader(entry), packed)
    this.#directory.push(directoryEntry(entry))
  }

  /** Some programs unpack a file only into a folder that the archive has named before. */
  async #addFoldersOf(name: string, time: Date): Promise<void> {
    const folder = name.slice(0, name.lastIndexOf('/', name.length - 2) + 1)
    if (folder === '' || this.#folders.has(folder)) return
    this.#folders.add(folder)
    await this.#add({ name: folder, time, method: 0, checksum: 0, size: 0 }, Buffer.alloc(0))
  }

  async #write(...buffers: readonly Uint8Array[]): Promise<void> {
    this.#waiting.push(...buffers)
    const length = buffers.reduce((sum, buffer) => sum + buffer.length, 0)
    this.#at += length
    this.#waitingLength += length
    if (this.#waitingLength > 1 << 20) await this.#flush()
  }

  /** The disk is asked seldom, however small the files are. */
  async #flush(): Promise<void> {
    const bytes = Buffer.concat(this.#waiting)
    this.#waiting = []
    this.#waitingLength = 0
    await this.#file.appendFile(bytes)
  }
}

/** What both headers of a file say in the same order. Names are in UTF-8. */
function commonPart(
  { time, method, checksum, name }: Entry,
  packed: number,
  size: number,
  extra: number,
): Buffer {
  const part = Buffer.alloc(26)
  part.writeUInt16LE(45, 0)
  part.writeUInt16LE(0x800, 2)
  part.writeUInt16LE(method, 4)
  part.writeUInt16LE((time.getHours() << 11) | (time.getMinutes() << 5) | (time.getSeconds() >> 1), 6)
  const year = clamp(time.getFullYear() - 1980, 0, 127)
  part.writeUInt16LE((year << 9) | ((time.getMonth() + 1) << 5) | time.getDate(), 8)
  part.writeUInt32LE(checksum, 10)
  part.writeUInt32LE(packed, 14)
  part.writeUInt32LE(size, 18)
  part.writeUInt16LE(name.length, 22)
  part.writeUInt16LE(extra, 24)
  return part
}

const mark = (number: number) => numbers32(number)

function localHeader(entry: Entry): Buffer {
  const { size, packed, name } = entry
  const isLong = size >= full || packed >= full
  const extra = isLong ? longNumbers(size, packed) : Buffer.alloc(0)
  const common = isLong
    ? commonPart(entry, full, full, extra.length)
    : commonPart(entry, packed, size, extra.length)
  return Buffer.concat([mark(0x04034b50), common, name, extra])
}

function directoryEntry(entry: Entry): Buffer {
  const { size, packed, start, name } = entry
  const isLong = size >= full || packed >= full || start >= full
  const extra = isLong ? longNumbers(size, packed, start) : Buffer.alloc(0)
  const common = isLong
    ? commonPart(entry, full, full, extra.length)
    : commonPart(entry, packed, size, extra.length)
  const madeBy = Buffer.from([45, 0])
  const isFolder = name.at(-1) === slash
  // No comment, the first disk.
  const rest = Buffer.concat([Buffer.alloc(6), numbers32(isFolder ? folderMark : 0, isLong ? full : start)])
  return Buffer.concat([mark(0x02014b50), madeBy, common, rest, name, extra])
}

function endOfArchive(count: number, start: number, length: number): Buffer {
  const isLong = count >= mostEntries || start >= full
  const short = Buffer.alloc(8)
  short.writeUInt16LE(Math.min(count, mostEntries), 4)
  short.writeUInt16LE(Math.min(count, mostEntries), 6)
  const end = [mark(0x06054b50), short, numbers32(length, isLong ? full : start), Buffer.alloc(2)]
  if (!isLong) return Buffer.concat(end)
  const record = [mark(0x06064b50), numbers64(44), Buffer.from([45, 0, 45, 0]), numbers32(0, 0)]
  const place = [mark(0x07064b50), numbers32(0), numbers64(start + length), numbers32(1)]
  return Buffer.concat([...record, numbers64(count, count, length, start), ...place, ...end])
}

function longNumbers(...numbers: number[]): Buffer {
  const head = Buffer.from([1, 0, numbers.length * 8, 0])
  return Buffer.concat([head, numbers64(...numbers)])
}

function numbers32(...numbers: number[]): Buffer {
  return Buffer.from(Uint32Array.from(numbers).buffer)
}

function numbers64(...numbers: number[]): Buffer {
  return Buffer.from(BigUint64Array.from(numbers, BigInt).buffer)
}
