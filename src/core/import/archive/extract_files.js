import { execFile } from 'node:child_process'
import { createHash, randomUUID } from 'node:crypto'
import {
  closeSync,
  existsSync,
  fsync,
  openSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { basename, join, parse } from 'node:path'
import { promisify } from 'node:util'
import { workerData } from 'node:worker_threads'
import pLimit from 'p-limit'
import { serializeError } from '#core/jobs/serve_thread.js'
import { PackedFiles, readChunks } from './packed_files.js'

/**
 * @import { SerializedError } from '#core/jobs/thread.ts'
 * @import { Taken, ThreadData, FileToExtract } from './archive_thread.ts'
 * @import { PackedFile } from './archived_file.ts'
 */

/** @type {ThreadData} */
const { draftMark, stop } = workerData

const packed = new PackedFiles(() => Atomics.load(stop, 0) === 1, 16 << 20)

const run = promisify(execFile)
const flush = promisify(fsync)
const atOnce = pLimit(8)
/** How long the disk gets for all files together: others may be writing to it too. */
const patience = 1000

/**
 * Puts files of an archive into a folder, and answers in their order.
 * @param {string} folder
 * @param {readonly FileToExtract[]} wanted
 * @returns {Promise<Taken[]>}
 */
export async function extractFiles(folder, wanted) {
  const drafts = []
  for (const { file, name } of wanted) drafts.push({ name, ...(await draftOf(file, folder)) })
  if (!(await isAllKept(folder))) {
    await atOnce.map(drafts, async (draft) => {
      draft.fault ??= await flushed(draft.path).then(() => undefined, serializeError)
    })
  }
  return drafts.map(({ fault, path, name }) => {
    if (!fault) return put(path, folder, name)
    rmSync(path, { force: true })
    return { fault }
  })
}

/**
 * @param {PackedFile} file
 * @param {string} folder
 * @returns {Promise<{ path: string, fault?: SerializedError }>}
 */
async function draftOf(file, folder) {
  const path = join(folder, `import.${randomUUID()}${draftMark}`)
  try {
    const handle = openSync(path, 'wx')
    try {
      for await (const piece of packed.contentOf(file)) writeFileSync(handle, piece)
    } finally {
      closeSync(handle)
    }
    return { path }
  } catch (error) {
    return { path, fault: serializeError(error) }
  }
}

/**
 * Asks the disk to keep everything at once: file by file takes it three times as long. Other systems than Linux don't wait
 * until it has.
 * @param {string} folder
 */
async function isAllKept(folder) {
  if (process.platform !== 'linux') return false
  return run('sync', ['-f', folder], { signal: AbortSignal.timeout(patience) }).then(
    () => true,
    () => false,
  )
}

/** @param {string} path */
async function flushed(path) {
  const handle = openSync(path, 'r+')
  await flush(handle).finally(() => closeSync(handle))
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
    const isNew = !known || !existsSync(join(folder, path))
    renameSync(draft, join(folder, path))
    names?.set(path.toLowerCase(), path)
    return { path, isNew }
  } catch (error) {
    rmSync(draft, { force: true })
    return { fault: serializeError(error) }
  }
}

/** @type {Map<string, string> | undefined} */
let names

/**
 * What the folder calls a file of this name. Some disks take two names for one that differ only by large and small letters.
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
    for (const piece of readChunks(handle, 0, statSync(path).size)) hash.update(piece)
  } finally {
    closeSync(handle)
  }
  return hash.digest('hex')
}
