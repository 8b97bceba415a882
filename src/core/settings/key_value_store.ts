import { Logger } from '#common/logging/logger.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import {
  isSettingRecordKey,
  recordKeysWithSecrets,
  type SettingRecord,
  type SettingRecordKey,
  secretPlaceholder,
  settingRecordAt,
  settingRecordKeys,
} from '#common/settings/setting_records.ts'
import { isSettingValue, type SettingValue } from '#common/settings/setting_value.ts'
import { BackedUpJsonFile } from './backed_up_json_file.ts'
import type { SecretStore } from './secret_store.ts'

type Source = 'core' | 'page'
/** Called after a setting has changed. `value` contains placeholders instead of tokens and passwords. */
type Listener = (key: string, value: SettingValue | null, by: Source) => void

const logger = new Logger('KeyValueStore')

/**
 * All settings of the app. They are read from memory and written in the background. A record that can contain a token or a
 * password is stored as a whole in the secret store, so that an address and its password always change together. The page only
 * learns that there is a secret.
 */
export class KeyValueStore {
  readonly #file: BackedUpJsonFile<SettingValue>
  readonly #secrets: SecretStore
  readonly #listeners = new Set<Listener>()

  private constructor(file: BackedUpJsonFile<SettingValue>, secrets: SecretStore) {
    this.#file = file
    this.#secrets = secrets
  }

  static async open(path: string, secrets: SecretStore): Promise<KeyValueStore> {
    // Secrets are always written before the settings. Otherwise a password that moves from the settings to the secrets could be
    // lost.
    const file = await BackedUpJsonFile.open(path, isSettingValue, () => secrets.flushed())
    const settings = new KeyValueStore(file, secrets)
    settings.#migrateAndCheck()
    return settings
  }

  get(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret)
  }

  /** Returns a setting for the page, with placeholders instead of tokens and passwords. */
  getForPage(key: string): SettingValue | null {
    return this.#read(key, (secret) => secret && secretPlaceholder)
  }

  /**
   * Returns a setting that is stored as a record. Parts that can't be read get their default values. Returns null if nothing is
   * stored.
   */
  record<Key extends SettingRecordKey>(key: Key): SettingRecord<Key> | null {
    return this.#readRecord(key)?.record ?? null
  }

  /** Changes a setting. Ignores values of a type that the store doesn't support. */
  put(key: string, value: SettingValue, by: Source = 'core'): void {
    if (!isSettingValue(value)) return
    if (isSettingRecordKey(key)) this.#putRecord(key, String(value))
    else this.#file.set(key, typeof value === 'object' ? [...value] : value)
    this.#notifyListeners(key, by)
  }

  remove(key: string, by: Source = 'core'): void {
    this.#file.remove(key)
    if (isPrivate(key)) void this.#secrets.remove(key).catch(() => {})
    this.#notifyListeners(key, by)
  }

  /** Returns all settings, with placeholders instead of tokens and passwords. */
  snapshot(): Readonly<Record<string, SettingValue>> {
    const keys = [...Object.keys(this.#file.snapshot()), ...recordKeysWithSecrets]
    const shown = keys.map((key) => [key, this.getForPage(key)])
    return Object.fromEntries(shown.filter(([, value]) => value !== null))
  }

  /** Resolves when all changes of settings so far are on the disk. Rejects if they can't be written. */
  async flushed(): Promise<void> {
    await Promise.all([this.#secrets.flushed(), this.#file.flushed()])
  }

  /** Writes all settings to the disk. From then on another program may write their files. */
  async end(): Promise<void> {
    await this.flushed()
    for (const file of [this.#secrets, this.#file]) file.end()
  }

  /** Calls `listener` after each change of a setting. Returns a function that removes the listener. */
  onChanged(listener: Listener): () => void {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  #notifyListeners(key: string, by: Source): void {
    for (const listener of this.#listeners) listener(key, this.getForPage(key), by)
  }

  #read(key: string, show: (secret: string) => string): SettingValue | null {
    if (!isSettingRecordKey(key)) return this.#file.get(key) ?? null
    const record = this.record(key)
    const { toJsonText, mapSecrets } = settingRecordAt(key)
    return record && toJsonText(mapSecrets(record, (_, secret) => show(secret)))
  }

  #readRecord<Key extends SettingRecordKey>(key: Key) {
    const text = isPrivate(key) ? this.#secrets.get(key) : this.#file.get(key)
    return typeof text === 'string' && text !== '' ? { text, ...settingRecordAt(key).salvage(text) } : null
  }

  #putRecord(key: SettingRecordKey, text: string): void {
    const { fromString, toJsonText, mapSecrets } = settingRecordAt(key)
    const known = this.#secretsAt(key)
    const record = mapSecrets(fromString(text), (place, given) =>
      given === secretPlaceholder ? (known.get(place) ?? '') : given,
    )
    this.#keepUnreadable(key)
    this.#writeRecord(key, toJsonText(record))
  }

  /**
   * Must be called before a record is overwritten. If parts of its stored text can't be read, the text is copied, because the
   * user may still recover something by hand.
   */
  #keepUnreadable(key: SettingRecordKey): void {
    const stored = this.#readRecord(key)
    if (stored?.lost.length) this.#writeRecord(key, stored.text, `${key}.unreadable`)
  }

  #writeRecord(key: SettingRecordKey, text: string, name: string = key): void {
    // Errors are ignored here. Callers that must know whether the value is on the disk wait for `flushed`.
    if (isPrivate(key)) void this.#secrets.put(name, text).catch(() => {})
    else this.#file.set(name, text)
  }

  #migrateAndCheck(): void {
    for (const key of settingRecordKeys) {
      const lost = (isPrivate(key) && this.#migratePrivateRecord(key)) || this.#readRecord(key)?.lost || []
      if (lost.length) logger.severe(`${key} can't be read whole: ${lost.join(', ')}`)
    }
  }

  /**
   * Moves a record with secrets from the settings to the secret store. Earlier app versions stored such a record among the
   * settings, and its secrets either in it or separately. Returns the parts that couldn't be read.
   */
  #migratePrivateRecord(key: SettingRecordKey): readonly string[] | undefined {
    const text = this.#file.get(key)
    if (typeof text !== 'string' || text === '') return undefined
    const { salvage, mapSecrets, toJsonText } = settingRecordAt(key)
    const { record, lost } = salvage(text)
    if (lost.length) this.#writeRecord(key, text, `${key}.unreadable`)
    const separateSecrets = tryParseJson(this.#secrets.get(key) ?? '')
    const known = this.#secretsAt(key)
    const whole = mapSecrets(record, (place, left) =>
      String(left || (isJsonObject(separateSecrets) && separateSecrets[place]) || known.get(place) || ''),
    )
    this.#writeRecord(key, toJsonText(whole))
    this.#file.remove(key)
    return lost
  }

  /** Returns the tokens and passwords of a stored record, by their positions in the record. */
  #secretsAt(key: SettingRecordKey): ReadonlyMap<string, string> {
    const secrets = new Map<string, string>()
    const record = this.record(key)
    const addSecret = (place: string, secret: string) => {
      secrets.set(place, secret)
      return secret
    }
    if (record) settingRecordAt(key).mapSecrets(record, addSecret)
    return secrets
  }
}

const isPrivate = (key: string) => recordKeysWithSecrets.some((known) => known === key)
