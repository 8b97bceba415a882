import { closeSync, createReadStream, openSync, readSync } from 'node:fs'
import { pipeline } from 'node:stream'
import { workerData } from 'node:worker_threads'
import { crc32, createInflateRaw, inflateRawSync } from 'node:zlib'

/**
 * @import { ThreadData } from './archive_thread.ts'
 * @import { PackedFile } from './archived_file.ts'
 */

/** @type {ThreadData} */
const { stop } = workerData

/** As much of a file as the memory holds at once. */
const pieceLength = 1 << 20
/** What is longer is unpacked piece by piece, which takes longer to begin. */
const longest = 16 << 20

/**
 * The content piece by piece, each to be used before the next one comes. It is never longer than the archive says: such a
 * file was made to fill a disk.
 * @param {PackedFile} file
 */
export async function* contentOf(file) {
  let checksum = 0
  let length = 0
  for await (const piece of unpacked(file)) {
    if (Atomics.load(stop, 0)) throw new Error('stopped')
    length += piece.length
    if (length > file.size) throw damaged('A file is longer than its archive says')
    checksum = crc32(piece, checksum)
    yield piece
  }
  if (length < file.size) throw damaged('A file breaks off')
  if (file.checksum !== undefined && checksum !== file.checksum) throw damaged('A checksum is wrong')
}

/** The one that was read last: fifty thousand photos may lie in it. */
const opened = { archive: '', handle: 0 }

/** @param {string} archive */
function handleOf(archive) {
  if (opened.archive === archive) return opened.handle
  const handle = openSync(archive, 'r')
  if (opened.archive !== '') closeSync(opened.handle)
  Object.assign(opened, { archive, handle })
  return handle
}

/** @param {PackedFile} file */
async function* unpacked({ archive, start, isInZip, packedSize, method, size }) {
  if (method === 'unknown') throw damaged('A file is packed in a way that the diary does not know')
  const handle = handleOf(archive)
  const from = isInZip ? behindHeader(handle, start) : start
  if (method === 'stored') yield* stored(handle, from, packedSize)
  else if (Math.max(packedSize, size) <= longest) {
    const packed = Buffer.alloc(packedSize)
    if (readSync(handle, packed, 0, packedSize, from) < packedSize) throw damaged('An archive ends too early')
    yield inflateRawSync(packed, { maxOutputLength: size + 1 })
  } else {
    const packed = createReadStream(archive, { start: from, end: from + packedSize - 1 })
    // What goes wrong on the way reaches whoever reads the end of it.
    yield* pipeline(packed, createInflateRaw(), () => {})
  }
}

/**
 * @param {number} handle
 * @param {number} start
 * @param {number} length
 */
export function* stored(handle, start, length) {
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
