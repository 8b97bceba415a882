import { chmod, readdir, readFile } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { isJsonObject, jsonMembers, tryParseJson } from '#common/records/json_members.ts'
import { removeDrafts, writeAtomically } from '#core/files/atomic_files.ts'

const ownerOnly = 0o600

/** So long after the last change a power cut can't harm the file and its copy at once. */
const rest = 5000

/** A small JSON object that lives in memory, and whose file follows every change. A copy follows when there is rest. */
export class RecordFile<Value> {
  readonly #path: string
  readonly #values: Map<string, Value>
  readonly #first: () => Promise<void>
  /** How many changes there were, and how many of them the disk has. */
  #changes = 0
  #written = 0
  #writing: Promise<void> | undefined
  /** What stands on the disk can't be read, and nobody has a copy of it yet. */
  #isUnreadable = false
  readonly #rest = setTimeout(() => this.#keepCopy().catch(() => {}), rest).unref()

  private constructor(path: string, values: Map<string, Value>, first: () => Promise<void>) {
    this.#path = path
    this.#values = values
    this.#first = first
  }

  /** What the record relies on, `first` brings to the disk before each write. */
  static async open<Value>(
    path: string,
    accepts: (value: unknown) => value is Value,
    first = async () => {},
  ): Promise<RecordFile<Value>> {
    await removeDrafts(dirname(path))
    // It may have come from a backup that opened it to everybody. Disks that know no rights refuse.
    await chmod(path, ownerOnly).catch(() => {})
    const text = await read(path)
    const whole = tryParseJson(text)
    const copy = isJsonObject(whole) ? '' : await read(copyOf(path))
    // Of a text that breaks off, what stands before counts: above all the lock.
    const values = isJsonObject(whole)
      ? Object.entries(whole)
      : [...jsonMembers(copy), ...jsonMembers(text)].map(membersValue)
    const accepted = values.filter((entry): entry is [string, Value] => accepts(entry[1]))
    const record = new RecordFile(path, new Map(accepted), first)
    record.#isUnreadable = text !== '' && !isJsonObject(whole)
    if (record.#isUnreadable || copy !== '') record.#changed()
    return record
  }

  get(key: string): Value | undefined {
    return this.#values.get(key)
  }

  set(key: string, value: Value): void {
    this.#values.set(key, value)
    this.#changed()
  }

  remove(key: string): void {
    if (this.#values.delete(key)) this.#changed()
  }

  snapshot(): Record<string, Value> {
    return Object.fromEntries(this.#values)
  }

  /** Waits until everything set so far is on the disk. What could not be written is tried again with the next call. */
  async flushed(): Promise<void> {
    const wanted = this.#changes
    // A write that has begun already may fail for a reason that is gone by now.
    await this.#writing?.catch(() => {})
    while (this.#written < wanted) {
      this.#writing ??= this.#write().finally(() => {
        this.#writing = undefined
      })
      await this.#writing
    }
  }

  /** Another program has the file from now on, and makes its copies. */
  end(): void {
    clearTimeout(this.#rest)
  }

  #changed(): void {
    this.#changes++
    this.#rest.refresh()
    // Whoever needs to know asks flushed(); the value itself is safe in memory until then.
    this.flushed().catch(() => {})
  }

  async #write(): Promise<void> {
    // Changes that are made in one go reach the disk together.
    await Promise.resolve()
    const changes = this.#changes
    const text = this.#text()
    await this.#first()
    if (this.#isUnreadable) await keepUnreadable(this.#path)
    this.#isUnreadable = false
    await writeAtomically(this.#path, text, { mode: ownerOnly })
    this.#written = changes
  }

  /** What is not on the disk yet has its copy after the next rest. */
  async #keepCopy(): Promise<void> {
    if (this.#written < this.#changes) return
    const [path, text] = [copyOf(this.#path), this.#text()]
    if (text !== (await read(path))) await writeAtomically(path, text, { mode: ownerOnly })
  }

  #text(): string {
    return JSON.stringify(this.snapshot(), null, 1)
  }
}

const copyOf = (path: string) => `${path}.copy`

const membersValue = ([key, json]: readonly [string, string]) => [key, tryParseJson(json)] as const

async function read(path: string): Promise<string> {
  try {
    return await readFile(path, 'utf8')
  } catch (error) {
    // The second says that the disk can't read it any more. There is a copy.
    if (['ENOENT', 'EIO'].includes((error as NodeJS.ErrnoException).code ?? '')) return ''
    throw error
  }
}

/**
 * A person may still save something from it by hand, so an earlier one is not replaced either. The file itself stays
 * until the new one takes its place: without it the next start would know no lock.
 */
async function keepUnreadable(path: string): Promise<void> {
  const taken = new Set(await readdir(dirname(path)))
  const name = `${basename(path)}.unreadable`
  let free = name
  for (let n = 2; taken.has(free); n++) free = `${name}.${n}`
  await writeAtomically(join(dirname(path), free), await readFile(path), { mode: ownerOnly })
}
