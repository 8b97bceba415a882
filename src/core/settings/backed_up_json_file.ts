import { createHash } from 'node:crypto'
import { chmod, readdir, readFile, stat } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { isJsonObject, splitJsonMembers, tryParseJson } from '#common/records/json_members.ts'
import { removeDrafts, writeAtomically } from '#core/files/atomic_files.ts'

const ownerOnly = 0o600

/**
 * Time in ms from the last change of a JSON file until its backup copy is written. A power cut then can't damage the file and
 * its copy at the same time.
 */
const copyDelay = 5000

/** A small JSON object in memory. Its file is written after every change, and a backup copy of the file after a pause. */
export class BackedUpJsonFile<Value> {
  readonly #path: string
  readonly #values: Map<string, Value>
  readonly #beforeWrite: () => Promise<void>
  /** Number of changes to the values so far. `#written` says how many of them are on the disk. */
  #changes = 0
  #written = 0
  #writing: Promise<void> | undefined
  /** Whether the file on the disk is damaged, and its content hasn't been saved under another name yet. */
  #isUnreadable = false
  readonly #copyTimer = setTimeout(() => this.#writeCopy().catch(() => {}), copyDelay).unref()

  private constructor(path: string, values: Map<string, Value>, beforeWrite: () => Promise<void>) {
    this.#path = path
    this.#values = values
    this.#beforeWrite = beforeWrite
  }

  /**
   * Opens the file and reads its values. `beforeWrite` is called before each write of the file, and must write other data on
   * which the values rely.
   */
  static async open<Value>(
    path: string,
    accepts: (value: unknown) => value is Value,
    beforeWrite = async () => {},
  ): Promise<BackedUpJsonFile<Value>> {
    await removeDrafts(dirname(path))
    // Makes the file readable only for its owner again, since it may come from a backup without permissions. Some file systems
    // have none and refuse this.
    await chmod(path, ownerOnly).catch(() => {})
    const found = await read(path)
    // One flipped bit can remove the lock although the file is still valid JSON.
    const text = (await readOriginal(path).catch(() => undefined)) ?? found
    const parsed = tryParseJson(text)
    const copy = isJsonObject(parsed) ? '' : await read(copyPath(path))
    // If the file is damaged, the values of its backup copy are used, together with those that can still be read in the file.
    // They may contain the lock.
    const values = isJsonObject(parsed)
      ? Object.entries(parsed)
      : [...splitJsonMembers(copy), ...splitJsonMembers(text)].map(parseMember)
    const accepted = values.filter((entry): entry is [string, Value] => accepts(entry[1]))
    const record = new BackedUpJsonFile(path, new Map(accepted), beforeWrite)
    const isDamaged = text !== found || !isJsonObject(parsed)
    record.#isUnreadable = isDamaged && found !== ''
    if (isDamaged && text + copy !== '') record.#onChanged()
    return record
  }

  get(key: string): Value | undefined {
    return this.#values.get(key)
  }

  set(key: string, value: Value): void {
    this.#values.set(key, value)
    this.#onChanged()
  }

  remove(key: string): void {
    if (this.#values.delete(key)) this.#onChanged()
  }

  snapshot(): Record<string, Value> {
    return Object.fromEntries(this.#values)
  }

  /** Resolves when all changes so far are on the disk. Tries again if an earlier write has failed. */
  async flushed(): Promise<void> {
    const wanted = this.#changes
    // Waits for an earlier write. Its error is ignored, because the reason for it may no longer exist.
    await this.#writing?.catch(() => {})
    while (this.#written < wanted) {
      this.#writing ??= this.#write().finally(() => {
        this.#writing = undefined
      })
      await this.#writing
    }
  }

  /** Stops the pending backup copy. Must be called before another program writes the file and its copy. */
  end(): void {
    clearTimeout(this.#copyTimer)
  }

  #onChanged(): void {
    this.#changes++
    this.#copyTimer.refresh()
    // Errors are ignored here, because the value stays in memory. Callers that must know whether it is on the disk wait for
    // `flushed`.
    this.flushed().catch(() => {})
  }

  async #write(): Promise<void> {
    // Changes that are made at the same time are written together.
    await Promise.resolve()
    const changes = this.#changes
    const text = this.#text()
    await this.#beforeWrite()
    if (this.#isUnreadable) await keepUnreadable(this.#path)
    this.#isUnreadable = false
    await writeAtomically(this.#path, text, { mode: ownerOnly })
    this.#written = changes
  }

  /** Writes the backup copy. If there are unwritten changes, the copy must wait for the next pause. */
  async #writeCopy(): Promise<void> {
    if (this.#written < this.#changes) return
    const [path, text] = [copyPath(this.#path), this.#text()]
    const checksum = await checksumOf(this.#path, text)
    // Another program may have changed the file. Then the copy gets no checksum, because it has another text.
    const copy = text === (await read(this.#path)) ? `${text}\n${checksum}` : text
    if (copy !== (await read(path))) await writeAtomically(path, copy, { mode: ownerOnly })
  }

  #text(): string {
    return JSON.stringify(this.snapshot(), null, 1)
  }
}

const copyPath = (path: string) => `${path}.copy`

const parseMember = ([key, json]: readonly [string, string]) => [key, tryParseJson(json)] as const

/**
 * Returns the checksum for the backup copy of a file with this text. It includes the file's modification time, which an edit
 * changes, but damage doesn't.
 */
async function checksumOf(path: string, text: string): Promise<string> {
  const time = (await stat(path).catch(() => undefined))?.mtimeMs
  return createHash('sha256').update(`${time} ${text}`).digest('hex')
}

/**
 * Returns the text that was last written to the file, even if the file is damaged now. Returns undefined if the backup copy
 * doesn't contain this text: it is damaged itself, or the file was changed later.
 */
async function readOriginal(path: string): Promise<string | undefined> {
  const [, text = '', checksum] = /^(.*)\n(.*)$/s.exec(await read(copyPath(path))) ?? []
  return checksum === (await checksumOf(path, text)) ? text : undefined
}

async function read(path: string): Promise<string> {
  try {
    return await readFile(path, 'utf8')
  } catch (error) {
    // EIO means that the disk can no longer read the file. Then its backup copy is used.
    if (['ENOENT', 'EIO'].includes((error as NodeJS.ErrnoException).code ?? '')) return ''
    throw error
  }
}

/**
 * Copies a damaged file under a new name, because the user may still recover something by hand. Earlier copies aren't replaced.
 * The damaged file itself stays until it is overwritten: without it the next start would find no lock.
 */
async function keepUnreadable(path: string): Promise<void> {
  const existingNames = new Set(await readdir(dirname(path)))
  const name = `${basename(path)}.unreadable`
  let freeName = name
  for (let n = 2; existingNames.has(freeName); n++) freeName = `${name}.${n}`
  await writeAtomically(join(dirname(path), freeName), await readFile(path), { mode: ownerOnly })
}
