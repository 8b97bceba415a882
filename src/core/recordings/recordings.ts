import { createHash } from 'node:crypto'
import { closeSync, existsSync, fstatSync, openSync, readSync, statSync } from 'node:fs'
import { open, readdir, rm, stat } from 'node:fs/promises'
import { basename, join } from 'node:path'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { InterruptedRecording } from './recordings_api.ts'
import { headerLength, wavHeader } from './wav.ts'

/** What the page's recorder sends. */
const sound = { rate: 44_100, channels: 2 }
const bytesPerSecond = sound.rate * sound.channels * 2
/** The name of the recording that runs. It outlives a core that is killed. */
const running = 'running_recording'

/**
 * Writes recordings while they run. After each piece the file is one that plays, so whatever ends in the middle costs
 * no more than the piece that was under way.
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
    await file.writeFile(wavHeader(0, sound))
    await file.close()
    this.#settings.put(running, basename(path))
    await this.#settings.flushed()
    return path
  }

  /** Said twice of the same place, as after a broken connection, it writes the same sound once. */
  async write(name: string, at: number, piece: AsyncIterable<Uint8Array>): Promise<void> {
    if (!Number.isSafeInteger(at) || at < 0) throw new RangeError('A recording has no such place')
    const file = await open(await this.#pathOf(name), 'r+')
    try {
      let end = at
      for await (const bytes of piece) {
        await file.write(bytes, 0, bytes.length, headerLength + end)
        end += bytes.length
      }
      const { size } = await file.stat()
      await file.write(wavHeader(Math.max(end, size - headerLength), sound), 0, headerLength, 0)
      await file.datasync()
    } finally {
      await file.close()
    }
  }

  end(): void {
    this.#settings.remove(running)
  }

  async left(): Promise<InterruptedRecording | null> {
    const name = this.#settings.get(running)
    if (typeof name !== 'string') return null
    const path = await this.#pathOf(name)
    const found = await stat(path).catch(() => undefined)
    const duration = Math.floor(((found?.size ?? 0) - headerLength) / bytesPerSecond)
    if (duration >= 1) return { path, duration }
    this.end()
    return null
  }

  /** The diary's own copies of recordings are about to be deleted for good: what they were copied from goes along. */
  async forget(copies: readonly string[]): Promise<void> {
    const sounds = copies.filter((path) => path.endsWith('.wav') && existsSync(path))
    if (sounds.length === 0) return
    const leaving = new Set(sounds.map(marksOf))
    const sizes = new Set(sounds.map((path) => statSync(path).size))
    const folder = await this.#paths.localRecordDir()
    for (const name of await readdir(folder)) {
      const path = join(folder, name)
      // There can be hundreds, and hardly any has to be read.
      if (!name.endsWith('.wav') || !sizes.has((await stat(path)).size)) continue
      if (leaving.has(marksOf(path))) await rm(path, { force: true })
    }
  }

  async #pathOf(name: string): Promise<string> {
    return join(await this.#paths.localRecordDir(), safeFileName(name))
  }
}

/** No two recordings are equally long and begin with the same noise. It is read at once, before the file has gone. */
function marksOf(path: string): string {
  const file = openSync(path, 'r')
  try {
    const start = Buffer.alloc(1 << 16)
    readSync(file, start, 0, start.length, 0)
    return `${fstatSync(file).size} ${createHash('sha256').update(start).digest('hex')}`
  } finally {
    closeSync(file)
  }
}
