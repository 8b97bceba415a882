import { createHash } from 'node:crypto'
import { existsSync, type Stats, statSync } from 'node:fs'
import { mkdir, open, rm, stat } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import pLimit from 'p-limit'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { ErrorLog } from '#core/errors/error_log.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { Thread } from '#core/jobs/thread.ts'
import { markFailure } from './write_failure_marker.ts'

/** Maximum time in seconds for converting one photo. */
const conversionTimeout = 30

const worker = new URL('./heic_worker.js', import.meta.url)

interface ConversionRequest {
  readonly path: string
  readonly isPreview: boolean
}

/** Converts HEIC photos, which browsers can't show, to JPEG. The cache has one JPEG for each version of a file. */
export class HeicJpgDisplayCache {
  readonly #folder: string
  readonly #errorLog: ErrorLog
  readonly #failedKeys = new Set<string>()
  readonly #running = new Map<string, Promise<string>>()
  /** Converts one photo at a time, because a large one takes much of a phone's memory. */
  readonly #conversionLimit = pLimit(1)
  readonly #previewThread = new Thread<ConversionRequest>(worker)
  readonly #previewLimit = pLimit(1)

  constructor(folder: string, errorLog: ErrorLog) {
    this.#folder = folder
    this.#errorLog = errorLog
  }

  /** Returns the JPEG of a HEIC file, or the file itself if it can't be read. */
  async resolve(source: string): Promise<string> {
    const key = keyOf(await stat(source))
    const target = join(this.#folder, `${key}.jpg`)
    if (await isValidJpeg(target)) return target
    if (this.#hasFailed(key)) return source
    const running = this.#running.get(key) ?? this.#convert(source, target, key)
    this.#running.set(key, running)
    return running.finally(() => this.#running.delete(key))
  }

  /** Returns the JPEG files that the cache has for a HEIC photo. */
  cachedFiles(source: string): readonly string[] {
    const found = ImageUtils.isHeicOrHeif(source) && statSync(source, { throwIfNoEntry: false })
    if (!found) return []
    return ['.jpg', '.small.jpg']
      .map((suffix) => join(this.#folder, keyOf(found) + suffix))
      .filter(existsSync)
  }

  /**
   * Returns the preview that the phone has stored in a HEIC file, as a JPEG. It is available at once, while converting the
   * photo itself takes seconds. Returns undefined if there is no preview.
   */
  async findPreview(source: string): Promise<string | undefined> {
    const key = keyOf(await stat(source))
    const target = join(this.#folder, `${key}.small.jpg`)
    if (await isValidJpeg(target)) return target
    // Some phones store no preview. If the whole photo has been converted already, using its JPEG is faster than searching for
    // a preview each time.
    if (await isValidJpeg(join(this.#folder, `${key}.jpg`))) return undefined
    const find = () => this.#previewThread.ask<Uint8Array | null>({ path: source, isPreview: true })
    try {
      const preview = await this.#previewLimit(find)
      if (!preview) return undefined
      await mkdir(this.#folder, { recursive: true })
      return await writeAtomically(target, preview)
    } catch {
      // If the preview can't be read, the photo itself is converted, which also reports the error.
      return undefined
    } finally {
      if (this.#previewLimit.activeCount + this.#previewLimit.pendingCount === 0)
        void this.#previewThread.end()
    }
  }

  #convert(source: string, target: string, key: string): Promise<string> {
    return this.#conversionLimit(async () => {
      try {
        const jpeg = await convertToJpeg(source)
        await mkdir(dirname(target), { recursive: true })
        await writeAtomically(target, jpeg)
        this.#failedKeys.delete(key)
        await rm(this.#failureMarker(key), { force: true })
        return target
      } catch (error) {
        this.#errorLog.log(`${(error as Error).stack}`)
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

/**
 * Thrown for a file that isn't a picture. It isn't converted again after a restart, unlike after other errors, such as a full
 * disk.
 */
class NotReadable extends Error {
  override readonly name = 'NotReadable'
}

/**
 * Returns a key for this version of a file. The file name isn't a part of the key, because a picked photo is renamed when it is
 * stored.
 */
function keyOf({ ino, size, mtimeMs }: Stats): string {
  return createHash('md5')
    .update(`${ino}|${size}|${Math.floor(mtimeMs)}`)
    .digest('hex')
}

async function convertToJpeg(source: string): Promise<Uint8Array> {
  const thread = new Thread<ConversionRequest>(worker)
  const jpeg = thread.ask<Uint8Array>({ path: source, isPreview: false }).catch((error) => {
    throw error.code ? error : new NotReadable(error.message)
  })
  const countDown = async () => {
    // Waits second by second, because a phone can suspend the app. A single timer would then end before the conversion goes on.
    for (let left = conversionTimeout; left > 0; left--) await setTimeout(1000, undefined, { ref: false })
    throw new Error(`HEIC conversion timed out after ${conversionTimeout}s`)
  }
  return Promise.race([jpeg, countDown()]).finally(() => thread.end())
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
