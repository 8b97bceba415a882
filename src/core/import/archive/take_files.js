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
import { faultOf } from '#core/jobs/answer_questions.js'
import { contentOf, stored } from './packed_content.js'

/**
 * @import { Fault } from '#core/jobs/thread.ts'
 * @import { Taken, ThreadData, Wanted } from './archive_thread.ts'
 * @import { PackedFile } from './archived_file.ts'
 */

/** @type {ThreadData} */
const { draftMark } = workerData

/** Each file stays open until it is on the disk. */
const mostOpen = 500
const flush = promisify(fsync)
const flushed = pLimit(8)

/**
 * Puts files of an archive into a folder, and answers in their order.
 * @param {string} folder
 * @param {readonly Wanted[]} wanted
 */
export async function takeFiles(folder, wanted) {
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
