import { Logger } from '#common/logging/logger.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import {
  isRecordKey,
  privateKeys,
  type RecordKey,
  recordAt,
  recordKeys,
  type SettingRecord,
  secretPlaceholder,
} from '#common/settings/setting_records.ts'
import { isSettingValue, type SettingValue } from '#common/settings/setting_value.ts'
import { RecordFile } from './record_file.ts'
import type { SecretStore } from './secret_store.ts'

type Side = 'core' | 'page'
/** Hears values as the page may see them. */
type Listener = (key: string, value: SettingValue | null, by: Side) => void

const logger = new Logger('KeyValueStore')

/**
 * All settings: read from memory at once, written behind. A record in which a token or a password can stand lies whole
 * in the secret store, so that an address and its password change together; the page learns only that there is one.
 */
export class KeyValueStore {
  readonly #file: RecordFile<SettingValue>
  readonly #secrets: SecretStore
  readonly #listeners = new Set<Listener>()

  private constructor(file: RecordFile<SettingValue>, secrets: SecretStore) {
    this.#file = file
    this.#secrets = secrets
  }

  static async open(path: string, secrets: SecretStore): Promise<KeyValueStore> {
    // What leaves the settings has to be safe among the secrets first.
    const file = await RecordFile.open(path, isSettingValue, () => secrets.flushed())
    const settings = new KeyValueStore(file, secrets)
    settings.#check()
    return settings
  }

  get(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret)
  }

  /** The value as the page may see it. */
  shown(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret && secretPlaceholder)
  }

  /** All that can be read of the record under a key; null when there is none. */
  record<Key extends RecordKey>(key: Key): SettingRecord<Key> | null {
    return this.#salvaged(key)?.record ?? null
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
    if (isPrivate(key)) void this.#secrets.remove(key).catch(() => {})
    this.#tell(key, by)
  }

  /** All settings as the page may see them. */
  snapshot(): Readonly<Record<string, SettingValue>> {
    const keys = [...Object.keys(this.#file.snapshot()), ...privateKeys]
    const shown = keys.map((key) => [key, this.shown(key)])
    return Object.fromEntries(shown.filter(([, value]) => value !== null))
  }

  /** Resolves when all that was put so far is on the disk; rejects when it could not be written. */
  async flushed(): Promise<void> {
    await Promise.all([this.#secrets.flushed(), this.#file.flushed()])
  }

  /** Brings everything to the disk, and leaves it to another program from then on. */
  async end(): Promise<void> {
    await this.flushed()
    for (const file of [this.#secrets, this.#file]) file.end()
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
    const text = isPrivate(key) ? this.#secrets.get(key) : this.#file.get(key)
    return typeof text === 'string' && text !== '' ? { text, ...recordAt(key).salvage(text) } : null
  }

  #putRecord(key: RecordKey, text: string): void {
    const { fromString, toJsonText, mapSecrets } = recordAt(key)
    const known = this.#secretsAt(key)
    const record = mapSecrets(fromString(text), (place, given) =>
      given === secretPlaceholder ? (known.get(place) ?? '') : given,
    )
    this.#keepUnreadable(key)
    this.#store(key, toJsonText(record))
  }

  /** A person may still save something by hand from a text that is about to go. */
  #keepUnreadable(key: RecordKey): void {
    const stored = this.#salvaged(key)
    if (stored?.lost.length) this.#store(key, stored.text, `${key}.unreadable`)
  }

  #store(key: RecordKey, text: string, name: string = key): void {
    // Whoever needs to know whether it is on the disk waits for all settings.
    if (isPrivate(key)) void this.#secrets.put(name, text).catch(() => {})
    else this.#file.set(name, text)
  }

  #check(): void {
    for (const key of recordKeys) {
      const lost = (isPrivate(key) && this.#takeOver(key)) || this.#salvaged(key)?.lost || []
      if (lost.length) logger.severe(`${key} can't be read whole: ${lost.join(', ')}`)
    }
  }

  /**
   * Earlier versions had private records among the settings, and their secrets in there or apart, by their places.
   * Answers what could not be read.
   */
  #takeOver(key: RecordKey): readonly string[] | undefined {
    const text = this.#file.get(key)
    if (typeof text !== 'string' || text === '') return undefined
    const { salvage, mapSecrets, toJsonText } = recordAt(key)
    const { record, lost } = salvage(text)
    if (lost.length) this.#store(key, text, `${key}.unreadable`)
    const apart = tryParseJson(this.#secrets.get(key) ?? '')
    const known = this.#secretsAt(key)
    const whole = mapSecrets(record, (place, left) =>
      String(left || (isJsonObject(apart) && apart[place]) || known.get(place) || ''),
    )
    this.#store(key, toJsonText(whole))
    this.#file.remove(key)
    return lost
  }

  /** The secrets that are stored under a key, by their places in the record. */
  #secretsAt(key: RecordKey): ReadonlyMap<string, string> {
    const secrets = new Map<string, string>()
    const record = this.record(key)
    const note = (place: string, secret: string) => {
      secrets.set(place, secret)
      return secret
    }
    if (record) recordAt(key).mapSecrets(record, note)
    return secrets
  }
}

const isPrivate = (key: string) => privateKeys.some((known) => known === key)
