import { closeSync, createReadStream, openSync, readSync } from 'node:fs'
import { pipeline } from 'node:stream'
import { crc32, createInflateRaw, inflateRawSync } from 'node:zlib'

/** @import { PackedContent } from './archived_file.ts' */

/** Size in bytes of the chunks in which files are read. */
const chunkSize = 1 << 20

/** Reads and decompresses files directly from an archive. */
export class PackedContentReader {
  /** Path of the archive that is open at the moment. It stays open between files, since there may be 50,000 photos in it. */
  #archive = ''
  #handle = 0
  #isStopped
  #maxUnstreamedSize

  /**
   * @param {() => boolean} isStopped Whether the user has stopped the import.
   * @param {number} maxUnstreamedSize Larger files, in bytes, are streamed. That takes longer, but doesn't block the thread.
   */
  constructor(isStopped, maxUnstreamedSize) {
    this.#isStopped = isStopped
    this.#maxUnstreamedSize = maxUnstreamedSize
  }

  /**
   * Yields the content of an archived file in chunks. Each chunk is only valid until the next one is requested. Throws if the
   * content is longer than the archive says: such a file was made to fill the disk.
   * @param {PackedContent} file
   */
  async *contentOf(file) {
    let checksum = 0
    let length = 0
    for await (const chunk of this.#decompress(file)) {
      if (this.#isStopped()) throw new Error('The import was stopped')
      length += chunk.length
      if (length > file.size) throw damagedError('A file is longer than its archive says')
      checksum = crc32(chunk, checksum)
      yield chunk
    }
    if (length < file.size) throw damagedError('A file is shorter than its archive says')
    if (file.checksum !== undefined && checksum !== file.checksum)
      throw damagedError('The checksum of a file is wrong')
  }

  close() {
    if (this.#archive !== '') closeSync(this.#handle)
    this.#archive = ''
  }

  /**
   * @param {PackedContent} file
   * @returns {AsyncIterable<Uint8Array> | Iterable<Uint8Array>}
   */
  #decompress({ archive, start, isInZip, packedSize, method, size }) {
    if (method === 'unknown')
      throw damagedError('A file is encrypted or has an unsupported compression method')
    if (archive !== this.#archive) {
      this.close()
      this.#handle = openSync(archive, 'r')
      this.#archive = archive
    }
    const contentStart = isInZip ? contentPosition(this.#handle, start) : start
    if (Math.max(packedSize, size) > this.#maxUnstreamedSize) {
      const packed = createReadStream(archive, {
        start: contentStart,
        end: contentStart + packedSize - 1,
        highWaterMark: chunkSize,
      })
      // If decompressing fails, the reader of the returned stream gets the error, so it is ignored here.
      return method === 'stored' ? packed : pipeline(packed, createInflateRaw(), () => {})
    }
    if (method === 'stored') return readChunks(this.#handle, contentStart, packedSize)
    const packed = Buffer.alloc(packedSize)
    const count = readSync(this.#handle, packed, 0, packedSize, contentStart)
    if (count < packedSize) throw damagedError('The archive is incomplete')
    return [inflateRawSync(packed, { maxOutputLength: size + 1 })]
  }
}

/**
 * @param {number} handle
 * @param {number} start
 * @param {number} length
 */
export function* readChunks(handle, start, length) {
  const buffer = Buffer.allocUnsafe(Math.min(chunkSize, length))
  for (let position = 0; position < length; ) {
    const count = readSync(handle, buffer, 0, Math.min(buffer.length, length - position), start + position)
    if (count === 0) throw damagedError('The archive is incomplete')
    yield buffer.subarray(0, count)
    position += count
  }
}

/**
 * Returns the position of a file's content in a ZIP archive. The content follows a header of variable length.
 * @param {number} handle
 * @param {number} start
 */
function contentPosition(handle, start) {
  const header = Buffer.alloc(30)
  if (readSync(handle, header, 0, 30, start) < 30) throw damagedError('The archive is incomplete')
  return start + 30 + header.readUInt16LE(26) + header.readUInt16LE(28)
}

/** @param {string} message */
const damagedError = (message) => Object.assign(new Error(message), { reason: 'errorFileDamaged' })
