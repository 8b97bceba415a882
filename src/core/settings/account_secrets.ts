import { isJsonObject, parsed } from '#common/records/json_members.ts'
import { keptSecret, type RecordKey, recordAt, type SettingRecord } from '#common/settings/setting_records.ts'
import type { SecretStore } from './secret_store.ts'

type Secrets = Readonly<Record<string, string>>

/** The tokens and passwords of records. They lie in the secret store, under the records' own keys. */
export class AccountSecrets {
  readonly #store: SecretStore

  constructor(store: SecretStore) {
    this.#store = store
  }

  /** The whole record. What an earlier version left in it counts. */
  putBack<Key extends RecordKey>(key: Key, record: SettingRecord<Key>): SettingRecord<Key> {
    const known = this.#secretsOf(key)
    return recordAt(key).mapSecrets(record, (place, left) => left || known[place] || '')
  }

  /** The record without them. Those that the page could not see stay as they are. */
  takeOut<Key extends RecordKey>(key: Key, record: SettingRecord<Key>): SettingRecord<Key> {
    const known = this.#secretsOf(key)
    const secrets: Record<string, string> = {}
    const rest = recordAt(key).mapSecrets(record, (place, given) => {
      const secret = given === keptSecret ? known[place] : given
      if (secret) secrets[place] = secret
      return ''
    })
    const text = JSON.stringify(secrets)
    // Whoever needs to know whether it is on the disk waits for the settings, and they wait for this.
    if (text !== JSON.stringify(known)) void this.#store.put(key, text).catch(() => {})
    return rest
  }

  forget(key: RecordKey): void {
    void this.#store.remove(key).catch(() => {})
  }

  /** None where they can't be read: an error would end in the log, with a piece of them. */
  #secretsOf(key: RecordKey): Secrets {
    const secrets = parsed(this.#store.get(key) ?? '')
    return isJsonObject(secrets) ? (secrets as Secrets) : {}
  }
}
