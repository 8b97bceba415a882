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
  readonly compressedSize: number
  readonly size: number
  readonly start: number
}

/**
 * Largest value of a 32-bit field in a ZIP archive. A larger value is stored in an additional 64-bit field, and the 32-bit
 * field is filled with ones.
 */
const maxUint32 = 0xffff_ffff
const maxUint16 = 0xffff

const slash = 0x2f
const folderAttribute = 0x10

/**
 * Writes a ZIP archive. Photos and videos are already compressed, so they are only stored. With 50,000 of them this takes
 * seconds, while the usual library needs minutes.
 */
export class ZipWriter {
  readonly #file: FileHandle
  readonly #directory: Buffer[] = []
  readonly #folders = new Set<string>()
  #position = 0
  #buffered: Uint8Array[] = []
  #bufferedLength = 0

  constructor(file: FileHandle) {
    this.#file = file
  }

  async addText(name: string, text: string, time: Date): Promise<void> {
    const content = Buffer.from(text)
    const compressed = await deflate(content)
    await this.#add({ name, time, method: 8, checksum: crc32(content), size: content.length }, compressed)
  }

  async addStored(name: string, content: Uint8Array, time: Date): Promise<void> {
    await this.#add({ name, time, method: 0, checksum: crc32(content), size: content.length }, content)
  }

  /**
   * Adds a file that is too large for the memory. Its checksum is only known at the end, and is then written into its header.
   */
  async addStream(name: string, chunks: AsyncIterable<Uint8Array>, size: number, time: Date): Promise<void> {
    await this.#addFoldersOf(name, time)
    const facts = {
      name: Buffer.from(name),
      time,
      method: 0,
      size,
      compressedSize: size,
      start: this.#position,
    } as const
    await this.#write(localHeader({ ...facts, checksum: 0 }))
    let checksum = 0
    let written = 0
    for await (const chunk of chunks) {
      checksum = crc32(chunk, checksum)
      written += chunk.length
      await this.#write(chunk)
    }
    if (written !== size) throw new Error(`${name} changed while it was read`)
    const entry = { ...facts, checksum }
    const header = localHeader(entry)
    await this.#flush()
    await this.#file.write(header, 0, header.length, entry.start)
    this.#directory.push(directoryEntry(entry))
  }

  async end(): Promise<void> {
    const start = this.#position
    await this.#write(Buffer.concat(this.#directory))
    await this.#write(endOfArchive(this.#directory.length, start, this.#position - start))
    await this.#flush()
  }

  async #add(
    { name, ...facts }: Omit<Entry, 'name' | 'compressedSize' | 'start'> & { readonly name: string },
    compressed: Uint8Array,
  ): Promise<void> {
    await this.#addFoldersOf(name, facts.time)
    const entry = {
      ...facts,
      name: Buffer.from(name),
      compressedSize: compressed.length,
      start: this.#position,
    }
    await this.#write(localHeader(entry), compressed)
    this.#directory.push(directoryEntry(entry))
  }

  /** Adds a directory entry for the folder of a file. Some programs can't unpack the file without it. */
  async #addFoldersOf(name: string, time: Date): Promise<void> {
    const folder = name.slice(0, name.lastIndexOf('/', name.length - 2) + 1)
    if (folder === '' || this.#folders.has(folder)) return
    this.#folders.add(folder)
    await this.#add({ name: folder, time, method: 0, checksum: 0, size: 0 }, Buffer.alloc(0))
  }

  async #write(...buffers: readonly Uint8Array[]): Promise<void> {
    this.#buffered.push(...buffers)
    const length = buffers.reduce((sum, buffer) => sum + buffer.length, 0)
    this.#position += length
    this.#bufferedLength += length
    if (this.#bufferedLength > 1 << 20) await this.#flush()
  }

  /** Writes the buffered data to the archive at once, so that small files need few system calls. */
  async #flush(): Promise<void> {
    const bytes = Buffer.concat(this.#buffered)
    this.#buffered = []
    this.#bufferedLength = 0
    await this.#file.appendFile(bytes)
  }
}

/** Returns the fields that the two headers of a file in a ZIP archive have in common. Names are in UTF-8. */
function commonPart(
  { time, method, checksum, name }: Entry,
  compressedSize: number,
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
  part.writeUInt32LE(compressedSize, 14)
  part.writeUInt32LE(size, 18)
  part.writeUInt16LE(name.length, 22)
  part.writeUInt16LE(extra, 24)
  return part
}

const signature = (number: number) => numbers32(number)

function localHeader(entry: Entry): Buffer {
  const { size, compressedSize, name } = entry
  const isZip64 = size >= maxUint32 || compressedSize >= maxUint32
  const extra = isZip64 ? zip64Field(size, compressedSize) : Buffer.alloc(0)
  const common = isZip64
    ? commonPart(entry, maxUint32, maxUint32, extra.length)
    : commonPart(entry, compressedSize, size, extra.length)
  return Buffer.concat([signature(0x04034b50), common, name, extra])
}

function directoryEntry(entry: Entry): Buffer {
  const { size, compressedSize, start, name } = entry
  const isZip64 = size >= maxUint32 || compressedSize >= maxUint32 || start >= maxUint32
  const extra = isZip64 ? zip64Field(size, compressedSize, start) : Buffer.alloc(0)
  const common = isZip64
    ? commonPart(entry, maxUint32, maxUint32, extra.length)
    : commonPart(entry, compressedSize, size, extra.length)
  const madeBy = Buffer.from([45, 0])
  const isFolder = name.at(-1) === slash
  const rest = Buffer.concat([
    // These six zero bytes of the directory entry mean: no comment, first disk and no internal attributes.
    Buffer.alloc(6),
    numbers32(isFolder ? folderAttribute : 0, isZip64 ? maxUint32 : start),
  ])
  return Buffer.concat([signature(0x02014b50), madeBy, common, rest, name, extra])
}

function endOfArchive(count: number, start: number, length: number): Buffer {
  const isZip64 = count >= maxUint16 || start >= maxUint32
  const short = Buffer.alloc(8)
  short.writeUInt16LE(Math.min(count, maxUint16), 4)
  short.writeUInt16LE(Math.min(count, maxUint16), 6)
  const end = [signature(0x06054b50), short, numbers32(length, isZip64 ? maxUint32 : start), Buffer.alloc(2)]
  if (!isZip64) return Buffer.concat(end)
  const record = [signature(0x06064b50), numbers64(44), Buffer.from([45, 0, 45, 0]), numbers32(0, 0)]
  const locator = [signature(0x07064b50), numbers32(0), numbers64(start + length), numbers32(1)]
  return Buffer.concat([...record, numbers64(count, count, length, start), ...locator, ...end])
}

function zip64Field(...numbers: number[]): Buffer {
  const head = Buffer.from([1, 0, numbers.length * 8, 0])
  return Buffer.concat([head, numbers64(...numbers)])
}

function numbers32(...numbers: number[]): Buffer {
  return Buffer.from(Uint32Array.from(numbers).buffer)
}

function numbers64(...numbers: number[]): Buffer {
  return Buffer.from(BigUint64Array.from(numbers, BigInt).buffer)
}
