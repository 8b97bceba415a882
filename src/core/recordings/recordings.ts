import { createHash } from 'node:crypto'
import { closeSync, existsSync, fstatSync, openSync, readSync, statSync } from 'node:fs'
import { open, readdir, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { InterruptedRecording } from './recordings_api.ts'
import { headerLength, wavHeader } from './wav.ts'

/** Format of the audio that the page sends: samples per second, and number of channels. */
const format = { rate: 44_100, channels: 2 }
const bytesPerSecond = format.rate * format.channels * 2
/**
 * Key of the setting with the file name of the current recording. If the core is killed, the setting stays, so that the
 * recording can be found.
 */
const runningKey = 'running_recording'

/**
 * Writes sound recordings while they are made. The file can be played after each part, so an interruption loses only the part
 * that was being sent.
 */
export class Recordings {
  readonly #paths: PathHelper
  readonly #names: NewFileNames
  readonly #settings: KeyValueStore

  constructor(paths: PathHelper, names: NewFileNames, settings: KeyValueStore) {
    this.#paths = paths
    this.#names = names
    this.#settings = settings
  }

  async begin(): Promise<string> {
    const path = await this.#pathOf(this.#names.getFileName())
    const file = await open(path, 'wx', 0o600)
    await file.writeFile(wavHeader(0, format))
    await file.close()
    this.#settings.put(runningKey, basename(path))
    await this.#settings.flushed()
    return path
  }

  /**
   * Writes a part of the audio at this position in a recording. After a broken connection, the page may send the same part
   * again, which then replaces the first one.
   */
  async write(name: string, position: number, chunks: AsyncIterable<Uint8Array>): Promise<void> {
    if (!Number.isSafeInteger(position) || position < 0)
      throw new RangeError('Invalid position in a recording')
    const file = await open(await this.#pathOf(name), 'r+')
    try {
      let end = position
      for await (const bytes of chunks) {
        await file.write(bytes, 0, bytes.length, headerLength + end)
        end += bytes.length
      }
      const { size } = await file.stat()
      await file.write(wavHeader(Math.max(end, size - headerLength), format), 0, headerLength, 0)
      await file.datasync()
    } finally {
      await file.close()
    }
  }

  end(): void {
    this.#settings.remove(runningKey)
  }

  async findInterrupted(): Promise<InterruptedRecording | null> {
    const name = this.#settings.get(runningKey)
    if (typeof name !== 'string') return null
    const path = await this.#pathOf(name)
    const found = await stat(path).catch(() => undefined)
    const duration = Math.floor(((found?.size ?? 0) - headerLength) / bytesPerSecond)
    if (duration >= 1) return { path, duration }
    this.end()
    return null
  }

  /**
   * Deletes the original recordings from which these files were copied into the diary. Must be called before the copies are
   * deleted for good.
   */
  async deleteOriginalsOf(copies: readonly string[]): Promise<void> {
    const recordings = copies.filter((path) => path.endsWith('.wav') && existsSync(path))
    if (recordings.length === 0) return
    const fingerprints = new Set(recordings.map(fingerprintOf))
    const sizes = new Set(recordings.map((path) => statSync(path).size))
    const folder = await this.#paths.localRecordDir()
    for (const name of await readdir(folder)) {
      const path = join(folder, name)
      // Skips recordings whose size differs from all copies, because there can be hundreds to read.
      if (!name.endsWith('.wav') || !sizes.has((await stat(path)).size)) continue
      if (fingerprints.has(fingerprintOf(path))) await rm(path, { force: true })
    }
  }

  async #pathOf(name: string): Promise<string> {
    return join(await this.#paths.localRecordDir(), safeFileName(name))
  }
}

/**
 * Identifies a recording by its length and its first samples, whose noise is never the same. Reads synchronously, because the
 * file is about to be deleted.
 */
function fingerprintOf(path: string): string {
  const file = openSync(path, 'r')
  try {
    const start = Buffer.alloc(1 << 16)
    readSync(file, start, 0, start.length, 0)
    return `${fstatSync(file).size} ${createHash('sha256').update(start).digest('hex')}`
  } finally {
    closeSync(file)
  }
}
