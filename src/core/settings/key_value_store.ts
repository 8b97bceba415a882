import { Logger } from '#common/logging/logger.ts'
import {
  isRecordKey,
  keptSecret,
  privateKeys,
  type RecordKey,
  recordAt,
  recordKeys,
  type SettingRecord,
} from '#common/settings/setting_records.ts'
import { isSettingValue, type SettingValue } from '#common/settings/setting_value.ts'
import { AccountSecrets } from './account_secrets.ts'
import { RecordFile } from './record_file.ts'
import type { SecretStore } from './secret_store.ts'

type Side = 'core' | 'page'
/** Hears values as the page may see them. */
type Listener = (key: string, value: SettingValue | null, by: Side) => void

const logger = new Logger('KVHelper')

/**
 * All settings: read from memory at once, written behind. The core reads and writes records whole, although their
 * tokens and passwords lie in the secret store; the page learns only that there are some.
 */
export class KVHelper {
  readonly #file: RecordFile<SettingValue>
  readonly #secrets: SecretStore
  readonly #accounts: AccountSecrets
  readonly #listeners = new Set<Listener>()

  private constructor(file: RecordFile<SettingValue>, secrets: SecretStore) {
    this.#file = file
    this.#secrets = secrets
    this.#accounts = new AccountSecrets(secrets)
  }

  static async open(path: string, secrets: SecretStore): Promise<KVHelper> {
    // What leaves the settings has to be safe among the secrets first.
    const file = await RecordFile.open(path, isSettingValue, () => secrets.flushed())
    const settings = new KVHelper(file, secrets)
    settings.#check()
    return settings
  }

  get(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret)
  }

  /** The value as the page may see it. */
  shown(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret && keptSecret)
  }

  /** All that can be read of the record under a key; null when there is none. */
  record<Key extends RecordKey>(key: Key): SettingRecord<Key> | null {
    const stored = this.#salvaged(key)
    return stored && this.#accounts.putBack(key, stored.record)
  }

  /** Ignores every kind of value that the store does not hold. */
  put(key: string, value: SettingValue, by: Side = 'core'): void {
    if (!isSettingValue(value)) return
    if (isRecordKey(key)) this.#putRecord(key, String(value))
    else this.#file.set(key, typeof value === 'object' ? [...value] : value)
    this.#tell(key, by)
  }

  remove(key: string, by: Side = 'core'): void {
    this.#file.remove(key)
    if (isRecordKey(key)) this.#accounts.forget(key)
    this.#tell(key, by)
  }

  /** Counts how often the emoji of the drawer has popped. */
  increaseInt(): number {
    const key = 'drawer_emoji_pop_count'
    const count = this.get(key)
    const next = typeof count === 'number' ? count + 1 : 1
    this.put(key, next)
    return next
  }

  /** All settings as the page may see them. */
  snapshot(): Readonly<Record<string, SettingValue>> {
    const shown = Object.keys(this.#file.snapshot()).map((key) => [key, this.shown(key)])
    return Object.fromEntries(shown.filter(([, value]) => value !== null))
  }

  /** Resolves when all that was put so far is on the disk; rejects when it could not be written. */
  flushed(): Promise<void> {
    return this.#file.flushed()
  }

  /** Answers how to stop listening. */
  onChanged(listener: Listener): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  #tell(key: string, by: Side): void {
    for (const listener of this.#listeners) listener(key, this.shown(key), by)
  }

  #read(key: string, show: (secret: string) => string): SettingValue | null {
    if (!isRecordKey(key)) return this.#file.get(key) ?? null
    const record = this.record(key)
    const { toJsonText, mapSecrets } = recordAt(key)
    return record && toJsonText(mapSecrets(record, (_, secret) => show(secret)))
  }

  #salvaged<Key extends RecordKey>(key: Key) {
    const text = this.#file.get(key)
    return typeof text === 'string' && text !== '' ? recordAt(key).salvage(text) : null
  }

  #putRecord(key: RecordKey, text: string): void {
    const record = recordAt(key).fromString(text)
    this.#keepUnreadable(key)
    this.#file.set(key, recordAt(key).toJsonText(this.#accounts.takeOut(key, record)))
  }

  /** A person may still save something by hand from a text that is about to go. */
  #keepUnreadable(key: RecordKey): void {
    if (!this.#salvaged(key)?.lost.length) return
    const text = String(this.#file.get(key))
    // Nobody knows whether there is a secret in what can't be read.
    if (privateKeys.includes(key)) void this.#secrets.put(`${key}.unreadable`, text).catch(() => {})
    else this.#file.set(`${key}.unreadable`, text)
  }

  #check(): void {
    for (const key of recordKeys) {
      const stored = this.#salvaged(key)
      if (!stored) continue
      const isDamaged = stored.lost.length > 0
      if (isDamaged) logger.severe(`${key} can't be read whole: ${stored.lost.join(', ')}`)
      // Earlier versions left the secrets in the records, and they may stand in what can't be read too.
      const mayBeOpen = isDamaged || holdsSecrets(key, stored.record)
      if (mayBeOpen && privateKeys.includes(key)) this.put(key, String(this.get(key)))
    }
  }
}

function holdsSecrets<Key extends RecordKey>(key: Key, record: SettingRecord<Key>): boolean {
  let found = false
  recordAt(key).mapSecrets(record, (_, secret) => {
    found ||= secret !== ''
    return secret
  })
  return found
}
