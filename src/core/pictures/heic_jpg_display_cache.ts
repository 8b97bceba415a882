import { createHash } from 'node:crypto'
import { existsSync, type Stats, statSync } from 'node:fs'
import { mkdir, open, rm, stat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import pLimit from 'p-limit'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import type { ErrorReports } from '#core/errors/error_reports.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { Thread } from '#core/jobs/thread.ts'
import { markFailure } from './mark_failure.ts'

const patience = 30_000

const worker = new URL('./heic_worker.js', import.meta.url)

interface Question {
  readonly path: string
  readonly isGlimpse: boolean
}

/** Shows the photos of phones that no browser can draw: each version of a HEIC file has its JPEG in the cache. */
export class HeicJpgDisplayCache {
  readonly #folder: string
  readonly #bugs: ErrorReports
  readonly #failedKeys = new Set<string>()
  readonly #running = new Map<string, Promise<string>>()
  /** One large photo is enough for the memory of a phone. */
  readonly #chain = pLimit(1)
  readonly #glimpses = new Thread<Question>(worker)
  readonly #glimpseLimit = pLimit(1)

  constructor(folder: string, bugs: ErrorReports) {
    this.#folder = folder
    this.#bugs = bugs
  }

  /** The JPEG of a HEIC file; the file itself where it can't be read. */
  async resolve(source: string): Promise<string> {
    const key = keyOf(await stat(source))
    const target = join(this.#folder, `${key}.jpg`)
    if (await isValidJpeg(target)) return target
    if (this.#hasFailed(key)) return source
    const running = this.#running.get(key) ?? this.#convert(source, target, key)
    this.#running.set(key, running)
    return running.finally(() => this.#running.delete(key))
  }

  /** What the cache has by now of a HEIC file. */
  known(source: string): readonly string[] {
    const found = ImageUtils.isHeicOrHeif(source) && statSync(source, { throwIfNoEntry: false })
    if (!found) return []
    return ['.jpg', '.small.jpg'].map((end) => join(this.#folder, keyOf(found) + end)).filter(existsSync)
  }

  /**
   * The small picture that a phone has put into the file, as a JPEG: it is there at once, where the photo itself takes
   * seconds. Nothing where there is none.
   */
  async glimpse(source: string): Promise<string | undefined> {
    const key = keyOf(await stat(source))
    const target = join(this.#folder, `${key}.small.jpg`)
    if (await isValidJpeg(target)) return target
    // Some phones put none there: to look for it each time takes longer than the photo, once that has its JPEG.
    if (await isValidJpeg(join(this.#folder, `${key}.jpg`))) return undefined
    const find = () => this.#glimpses.ask<Uint8Array | null>({ path: source, isGlimpse: true })
    try {
      const small = await this.#glimpseLimit(find)
      if (!small) return undefined
      await mkdir(this.#folder, { recursive: true })
      return await writeAtomically(target, small)
    } catch {
      // The photo itself is tried anyway, and its failure is told.
      return undefined
    } finally {
      if (this.#glimpseLimit.activeCount + this.#glimpseLimit.pendingCount === 0) void this.#glimpses.end()
    }
  }

  #convert(source: string, target: string, key: string): Promise<string> {
    return this.#chain(async () => {
      try {
        const jpeg = await jpegOf(source)
        await mkdir(dirname(target), { recursive: true })
        await writeAtomically(target, jpeg)
        this.#failedKeys.delete(key)
        await rm(this.#failureMarker(key), { force: true })
        return target
      } catch (error) {
        this.#bugs.log(`${(error as Error).stack}`)
        this.#failedKeys.add(key)
        if (error instanceof NotReadable) await markFailure(this.#failureMarker(key)).catch(() => {})
        return source
      }
    })
  }

  #hasFailed(key: string): boolean {
    return this.#failedKeys.has(key) || existsSync(this.#failureMarker(key))
  }

  #failureMarker(key: string): string {
    return join(this.#folder, '.failed', `v2-${key}.failed`)
  }
}

/** The file is no picture. A full disk or a slow moment may be over at the next start. */
class NotReadable extends Error {
  override readonly name = 'NotReadable'
}

/** A photo that gets another name, as a picked one does when it is stored, is still the same file. */
function keyOf({ ino, size, mtimeMs }: Stats): string {
  return createHash('md5')
    .update(`${ino}|${size}|${Math.floor(mtimeMs)}`)
    .digest('hex')
}

async function jpegOf(source: string): Promise<Uint8Array> {
  const thread = new Thread<Question>(worker)
  const jpeg = thread.ask<Uint8Array>({ path: source, isGlimpse: false }).catch((error) => {
    throw error.code ? error : new NotReadable(error.message)
  })
  const end = setTimeout(patience, undefined, { ref: false }).then(() => {
    throw new Error('HEIC conversion timed out after 30s')
  })
  return Promise.race([jpeg, end]).finally(() => thread.end())
}

async function isValidJpeg(path: string): Promise<boolean> {
  const file = await open(path).catch(() => undefined)
  if (!file) return false
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(4), 0, 4, 0)
    return bytesRead === 4 && buffer.readUIntBE(0, 3) === 0xffd8ff
  } finally {
    await file.close()
  }
}
