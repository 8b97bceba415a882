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
import { PackedContentReader, readChunks } from './packed_content_reader.js'

/**
 * @import { SerializedError } from '#core/jobs/thread.ts'
 * @import { ExtractedFile, ThreadData, FileToExtract } from './archive_thread.ts'
 * @import { PackedContent } from './archived_file.ts'
 */

/** @type {ThreadData} */
const { draftSuffix, stop } = workerData

const packed = new PackedContentReader(() => Atomics.load(stop, 0) === 1, 16 << 20)

const run = promisify(execFile)
const fsyncFile = promisify(fsync)
const limit = pLimit(8)
/** Timeout in ms for flushing the whole file system. Other programs may be writing to the same disk. */
const flushTimeout = 1000

/**
 * Extracts files from an archive into a folder. Returns the results in the order of `wanted`.
 * @param {string} folder
 * @param {readonly FileToExtract[]} wanted
 * @returns {Promise<ExtractedFile[]>}
 */
export async function extractFiles(folder, wanted) {
  const drafts = []
  for (const { file, name } of wanted) drafts.push({ name, ...(await extractDraft(file, folder)) })
  if (!(await flushFileSystem(folder))) {
    await limit.map(drafts, async (draft) => {
      draft.fault ??= await flushFile(draft.path).then(() => undefined, serializeError)
    })
  }
  return drafts.map(({ fault, path, name }) => {
    if (!fault) return renameDraft(path, folder, name)
    rmSync(path, { force: true })
    return { fault }
  })
}

/**
 * @param {PackedContent} file
 * @param {string} folder
 * @returns {Promise<{ path: string, fault?: SerializedError }>}
 */
async function extractDraft(file, folder) {
  const path = join(folder, `import.${randomUUID()}${draftSuffix}`)
  try {
    const handle = openSync(path, 'wx')
    try {
      for await (const chunk of packed.contentOf(file)) writeFileSync(handle, chunk)
    } finally {
      closeSync(handle)
    }
    return { path }
  } catch (error) {
    return { path, fault: serializeError(error) }
  }
}

/**
 * Flushes the whole file system with one command, which takes a third of the time of flushing each file. Returns whether that
 * has succeeded. Only on Linux does the command wait until everything is on the disk.
 * @param {string} folder
 */
async function flushFileSystem(folder) {
  if (process.platform !== 'linux') return false
  return run('sync', ['-f', folder], { signal: AbortSignal.timeout(flushTimeout) }).then(
    () => true,
    () => false,
  )
}

/** @param {string} path */
async function flushFile(path) {
  const handle = openSync(path, 'r+')
  await fsyncFile(handle).finally(() => closeSync(handle))
}

/**
 * Gives an extracted file its final name. If the folder already has the same picture under this name, for example from an
 * earlier import, the extracted file replaces it. If a different picture has the name, a part of the checksum is added to the
 * name of the extracted file.
 * @param {string} draft
 * @param {string} folder
 * @param {string} name
 * @returns {ExtractedFile}
 */
function renameDraft(draft, folder, name) {
  try {
    const known = findExistingName(folder, name)
    const path = known ? resolveNameConflict(draft, join(folder, known), name) : name
    const isNew = !known || !existsSync(join(folder, path))
    renameSync(draft, join(folder, path))
    namesByLowerCase?.set(path.toLowerCase(), path)
    return { path, isNew }
  } catch (error) {
    rmSync(draft, { force: true })
    return { fault: serializeError(error) }
  }
}

/** @type {Map<string, string> | undefined} */
let namesByLowerCase

/**
 * Returns the name of the existing file that `name` would overwrite. Some disks treat names as equal that differ only in upper
 * and lower case.
 * @param {string} folder
 * @param {string} name
 */
function findExistingName(folder, name) {
  namesByLowerCase ??= new Map(readdirSync(folder).map((known) => [known.toLowerCase(), known]))
  return [name, namesByLowerCase.get(name.toLowerCase())].find(
    (known) => known && existsSync(join(folder, known)),
  )
}

/**
 * @param {string} draft
 * @param {string} known
 * @param {string} name
 */
function resolveNameConflict(draft, known, name) {
  const checksum = checksumOf(draft)
  if (statSync(known).size === statSync(draft).size && checksumOf(known) === checksum) return basename(known)
  const { name: stem, ext } = parse(name)
  return `${stem}_${checksum.slice(0, 8)}${ext}`
}

/** @param {string} path */
function checksumOf(path) {
  const hash = createHash('sha256')
  const handle = openSync(path, 'r')
  try {
    for (const chunk of readChunks(handle, 0, statSync(path).size)) hash.update(chunk)
  } finally {
    closeSync(handle)
  }
  return hash.digest('hex')
}
