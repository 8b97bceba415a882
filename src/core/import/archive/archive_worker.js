// Reads the files of an archive, in a thread of its own: people bring fifty thousand photos, and each costs a dozen calls
// to the system. Written in plain JavaScript, because a thread starts from the file as it lies here.
import { createHash, randomUUID } from 'node:crypto'
import {
  closeSync,
  createReadStream,
  existsSync,
  fsync,
  openSync,
  readdirSync,
  readSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { basename, join, parse } from 'node:path'
import { pipeline } from 'node:stream'
import { promisify } from 'node:util'
import { parentPort, workerData } from 'node:worker_threads'
import { crc32, createInflateRaw, inflateRawSync } from 'node:zlib'
import pLimit from 'p-limit'

/**
 * @import { PackedFile } from './archived_file.ts'
 * @import { Fault, Question, Taken, ThreadData, Wanted } from './archive_thread.ts'
 */

/** @type {ThreadData} */
const { stop, draftMark } = workerData

/** As much of a file as the memory holds at once. */
const pieceLength = 1 << 20
/** What is longer is unpacked piece by piece, which takes longer to begin. */
const longest = 16 << 20
/** Each file stays open until it is on the disk. */
const mostOpen = 500
const flush = promisify(fsync)
const flushed = pLimit(8)

parentPort?.on('message', async (/** @type {Question} */ { id, read, folder = '', wanted = [] }) => {
  try {
    const answer = read ? await bytesOf(read) : await takeAll(folder, wanted)
    parentPort?.postMessage({ id, answer })
  } catch (error) {
    parentPort?.postMessage({ id, fault: faultOf(error) })
  }
})

/** @param {PackedFile} file */
async function bytesOf(file) {
  /** @type {Uint8Array[]} */
  const pieces = []
  for await (const piece of contentOf(file)) pieces.push(Uint8Array.from(piece))
  return Buffer.concat(pieces)
}

/**
 * @param {string} folder
 * @param {readonly Wanted[]} wanted
 */
async function takeAll(folder, wanted) {
  const taken = []
  for (let start = 0; start < wanted.length; start += mostOpen) {
    taken.push(...(await takeSome(folder, wanted.slice(start, start + mostOpen))))
  }
  return taken
}

/**
 * The disk is much faster when all are written before it is asked to keep the first.
 * @param {string} folder
 * @param {readonly Wanted[]} wanted
 * @returns {Promise<Taken[]>}
 */
async function takeSome(folder, wanted) {
  const drafts = []
  for (const { file, name } of wanted) drafts.push({ name, ...(await draftOf(file, folder)) })
  await flushed.map(drafts, async (draft) => {
    if (draft.handle === undefined) return
    draft.fault ??= await flush(draft.handle).then(() => undefined, faultOf)
    closeSync(draft.handle)
  })
  return drafts.map(({ fault, path, name }) => {
    if (!fault) return put(path, folder, name)
    rmSync(path, { force: true })
    return { fault }
  })
}

/**
 * @param {PackedFile} file
 * @param {string} folder
 * @returns {Promise<{ path: string, handle?: number, fault?: Fault }>}
 */
async function draftOf(file, folder) {
  const path = join(folder, `import.${randomUUID()}${draftMark}`)
  let handle
  try {
    handle = openSync(path, 'wx')
    for await (const piece of contentOf(file)) writeFileSync(handle, piece)
    return { path, handle }
  } catch (error) {
    return { path, handle, fault: faultOf(error) }
  }
}

/**
 * Gives a draft its name. The same picture, imported again, finds itself; another one of the same name gets a digest of
 * its own into it, so that nothing is ever replaced.
 * @param {string} draft
 * @param {string} folder
 * @param {string} name
 * @returns {Taken}
 */
function put(draft, folder, name) {
  try {
    const known = knownAs(folder, name)
    const path = known ? nameBeside(draft, join(folder, known), name) : name
    const isNew = !existsSync(join(folder, path))
    renameSync(draft, join(folder, path))
    names?.set(path.toLowerCase(), path)
    return { path, isNew }
  } catch (error) {
    rmSync(draft, { force: true })
    return { fault: faultOf(error) }
  }
}

/** @type {Map<string, string> | undefined} */
let names

/**
 * Who bears a name in the folder. Some disks take two for one that differ only by large and small letters.
 * @param {string} folder
 * @param {string} name
 */
function knownAs(folder, name) {
  names ??= new Map(readdirSync(folder).map((known) => [known.toLowerCase(), known]))
  return [name, names.get(name.toLowerCase())].find((known) => known && existsSync(join(folder, known)))
}

/**
 * @param {string} draft
 * @param {string} known
 * @param {string} name
 */
function nameBeside(draft, known, name) {
  const digest = digestOf(draft)
  if (statSync(known).size === statSync(draft).size && digestOf(known) === digest) return basename(known)
  const { name: stem, ext } = parse(name)
  return `${stem}_${digest.slice(0, 8)}${ext}`
}

/** @param {string} path */
function digestOf(path) {
  const hash = createHash('sha256')
  const handle = openSync(path, 'r')
  try {
    for (const piece of stored(handle, 0, statSync(path).size)) hash.update(piece)
  } finally {
    closeSync(handle)
  }
  return hash.digest('hex')
}

/**
 * The content piece by piece, each to be used before the next one comes. It is never longer than the archive says: such a
 * file was made to fill a disk.
 * @param {PackedFile} file
 */
async function* contentOf(file) {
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

/** @param {PackedFile} file */
async function* unpacked({ archive, start, isInZip, packedSize, method, size }) {
  if (method === 'unknown') throw damaged('A file is packed in a way that the diary does not know')
  const handle = openSync(archive, 'r')
  try {
    const from = isInZip ? behindHeader(handle, start) : start
    if (method === 'stored') yield* stored(handle, from, packedSize)
    else if (Math.max(packedSize, size) <= longest) {
      const packed = Buffer.alloc(packedSize)
      if (readSync(handle, packed, 0, packedSize, from) < packedSize)
        throw damaged('An archive ends too early')
      yield inflateRawSync(packed, { maxOutputLength: size + 1 })
    } else {
      const packed = createReadStream(archive, { start: from, end: from + packedSize - 1 })
      // What goes wrong on the way reaches whoever reads the end of it.
      yield* pipeline(packed, createInflateRaw(), () => {})
    }
  } finally {
    closeSync(handle)
  }
}

/**
 * @param {number} handle
 * @param {number} start
 * @param {number} length
 */
function* stored(handle, start, length) {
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

/**
 * Errors lose what they know on their way to another thread.
 * @param {any} error
 */
const faultOf = ({ message, code, reason }) => ({
  message: String(message),
  code,
  reason: code === 'ERR_BUFFER_TOO_LARGE' ? 'errorFileDamaged' : reason,
})
