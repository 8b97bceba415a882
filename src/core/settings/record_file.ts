import { chmod, readdir, readFile, rename, rm } from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import { writeWhole } from '../files/write_whole.ts'

const ownerOnly = 0o600

/** A small JSON object that lives in memory, and whose file follows every change. */
export class RecordFile<Value> {
  readonly #path: string
  readonly #values: Map<string, Value>
  readonly #first: () => Promise<void>
  /** How many changes there were, and how many of them the disk has. */
  #changes = 0
  #written = 0
  #writing: Promise<void> | undefined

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
    await removeDrafts(path)
    // It may have come from a backup that opened it to everybody. Disks that know no rights refuse.
    await chmod(path, ownerOnly).catch(() => {})
    return new RecordFile(path, await read(path, accepts), first)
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
    while (this.#written < wanted) {
      this.#writing ??= this.#write().finally(() => {
        this.#writing = undefined
      })
      await this.#writing
    }
  }

  #changed(): void {
    this.#changes++
    // Whoever needs to know asks flushed(); the value itself is safe in memory until then.
    this.flushed().catch(() => {})
  }

  async #write(): Promise<void> {
    // Changes that are made in one go reach the disk together.
    await Promise.resolve()
    const changes = this.#changes
    const text = JSON.stringify(this.snapshot(), null, 1)
    await this.#first()
    await writeWhole(this.#path, text, { mode: ownerOnly })
    this.#written = changes
  }
}

async function read<Value>(
  path: string,
  accepts: (value: unknown) => value is Value,
): Promise<Map<string, Value>> {
  let text: string
  try {
    text = await readFile(path, 'utf8')
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return new Map()
    throw error
  }
  const record = parseRecord(text)
  if (!record) {
    await keepUnreadable(path)
    return new Map()
  }
  return new Map(Object.entries(record).filter((entry): entry is [string, Value] => accepts(entry[1])))
}

function parseRecord(text: string): object | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : undefined
  } catch {
    return undefined
  }
}

/** A person may still save something from it by hand, so an earlier one is not replaced either. */
async function keepUnreadable(path: string): Promise<void> {
  const taken = new Set(await readdir(dirname(path)))
  const name = `${basename(path)}.unreadable`
  let free = name
  for (let n = 2; taken.has(free); n++) free = `${name}.${n}`
  await rename(path, join(dirname(path), free))
}

/** A core that was killed while it wrote leaves its draft beside the record. */
async function removeDrafts(path: string): Promise<void> {
  const folder = dirname(path)
  for (const name of await readdir(folder)) {
    if (name.startsWith(`${basename(path)}.`) && name.endsWith('.part')) await rm(join(folder, name))
  }
}
