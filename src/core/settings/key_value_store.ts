import { isSettingValue, type SettingValue } from '../../common/settings/setting_value.ts'
import { RecordFile } from './record_file.ts'

type Listener = (key: string, value: SettingValue | null) => void

/** All settings: read from memory at once, written behind. */
export class KVHelper {
  readonly #record: RecordFile<SettingValue>
  readonly #listeners = new Set<Listener>()

  private constructor(record: RecordFile<SettingValue>) {
    this.#record = record
  }

  static async open(file: string): Promise<KVHelper> {
    return new KVHelper(await RecordFile.open(file, isSettingValue))
  }

  get(key: string): SettingValue | null {
    return this.#record.get(key) ?? null
  }

  /** Ignores every kind of value that the store does not hold. */
  put(key: string, value: SettingValue, by: 'core' | 'page' = 'core'): void {
    if (!isSettingValue(value)) return
    const own = typeof value === 'object' ? [...value] : value
    this.#record.set(key, own)
    this.#tell(key, own, by)
  }

  remove(key: string, by: 'core' | 'page' = 'core'): void {
    this.#record.remove(key)
    this.#tell(key, null, by)
  }

  /** Counts how often the emoji of the drawer has popped. */
  increaseInt(): number {
    const key = 'drawer_emoji_pop_count'
    const count = this.get(key)
    const next = typeof count === 'number' ? count + 1 : 1
    this.put(key, next)
    return next
  }

  snapshot(): Readonly<Record<string, SettingValue>> {
    return this.#record.snapshot()
  }

  /** Resolves when all that was put so far is on the disk; rejects when it could not be written. */
  flushed(): Promise<void> {
    return this.#record.flushed()
  }

  /** Hears what the core changes; the page knows its own changes. Answers how to stop listening. */
  onChanged(listener: Listener): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  #tell(key: string, value: SettingValue | null, by: 'core' | 'page'): void {
    // An echo could overtake what the page has written since.
    if (by === 'page') return
    for (const listener of this.#listeners) listener(key, value)
  }
}
