import { closeSync, createReadStream, openSync, readSync } from 'node:fs'
import { pipeline } from 'node:stream'
import { crc32, createInflateRaw, inflateRawSync } from 'node:zlib'

/** @import { PackedFile } from './archived_file.ts' */

/** As much of a file as the memory holds at once. */
const pieceLength = 1 << 20

/** Reads files where they lie in their archives. */
export class PackedFiles {
  /** The archive that was read last: fifty thousand photos may lie in it. */
  #archive = ''
  #handle = 0
  #isStopped
  #longest

  /**
   * @param {() => boolean} isStopped Whether the person has stopped the import.
   * @param {number} longest Whoever reads a longer file lets others go on meanwhile, and begins later.
   */
  constructor(isStopped, longest) {
    this.#isStopped = isStopped
    this.#longest = longest
  }

  /**
   * The content piece by piece, each to be used before the next one comes. It is never longer than the archive says: such a
   * file was made to fill a disk.
   * @param {PackedFile} file
   */
  async *contentOf(file) {
    let checksum = 0
    let length = 0
    for await (const piece of this.#unpacked(file)) {
      if (this.#isStopped()) throw new Error('stopped')
      length += piece.length
      if (length > file.size) throw damaged('A file is longer than its archive says')
      checksum = crc32(piece, checksum)
      yield piece
    }
    if (length < file.size) throw damaged('A file breaks off')
    if (file.checksum !== undefined && checksum !== file.checksum) throw damaged('A checksum is wrong')
  }

  close() {
    if (this.#archive !== '') closeSync(this.#handle)
    this.#archive = ''
  }

  /**
   * @param {PackedFile} file
   * @returns {AsyncIterable<Uint8Array> | Iterable<Uint8Array>}
   */
  #unpacked({ archive, start, isInZip, packedSize, method, size }) {
    if (method === 'unknown') throw damaged('A file is packed in a way that the diary does not know')
    if (archive !== this.#archive) {
      this.close()
      this.#handle = openSync(archive, 'r')
      this.#archive = archive
    }
    const from = isInZip ? behindHeader(this.#handle, start) : start
    if (Math.max(packedSize, size) > this.#longest) {
      const packed = createReadStream(archive, {
        start: from,
        end: from + packedSize - 1,
        highWaterMark: pieceLength,
      })
      // What goes wrong on the way reaches whoever reads the end of it.
      return method === 'stored' ? packed : pipeline(packed, createInflateRaw(), () => {})
    }
    if (method === 'stored') return readChunks(this.#handle, from, packedSize)
    const packed = Buffer.alloc(packedSize)
    const count = readSync(this.#handle, packed, 0, packedSize, from)
    if (count < packedSize) throw damaged('An archive ends too early')
    return [inflateRawSync(packed, { maxOutputLength: size + 1 })]
  }
}

/**
 * @param {number} handle
 * @param {number} start
 * @param {number} length
 */
export function* readChunks(handle, start, length) {
  const room = Buffer.allocUnsafe(Math.min(pieceLength, length))
  for (let at = 0; at < length; ) {
    const count = readSync(handle, room, 0, Math.min(room.length, length - at), start + at)
    if (count === 0) throw damaged('An archive ends too early')
    yield room.subarray(0, count)
    at += count
  }
}

/**
 * Each file in a ZIP has a header of its own, with its name and more.
 * @param {number} handle
 * @param {number} start
 */
function behindHeader(handle, start) {
  const header = Buffer.alloc(30)
  if (readSync(handle, header, 0, 30, start) < 30) throw damaged('An archive ends too early')
  return start + 30 + header.readUInt16LE(26) + header.readUInt16LE(28)
}

/** @param {string} message */
const damaged = (message) => Object.assign(new Error(message), { reason: 'errorFileDamaged' })
