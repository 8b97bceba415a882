import { onCore } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { type RecordKey, recordAt, type SettingRecord } from '#common/settings/setting_records.ts'

/**
 * A record of the key-value store as pages watch it, field by field. A change shows at once and is written at once:
 *
 *     const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
 *     useNotifier(diaryConfigStateProvider).change('twentyFour', false)
 *
 * What the core changes, or another tab while it had the diary, shows by itself. A new record needs a row in
 * `setting_records.ts`.
 */
export class RecordNotifier<Key extends RecordKey> extends Notifier<SettingRecord<Key>> {
  readonly #key: Key

  constructor(key: Key) {
    super()
    this.#key = key
  }

  build(): SettingRecord<Key> {
    const listen = onCore('settingChanged', ({ key }) => {
      if (key === this.#key) this.state = this.load()
    })
    this.ref.onDispose(listen)
    return this.load()
  }

  change<Field extends keyof SettingRecord<Key>>(field: Field, value: SettingRecord<Key>[Field]): void {
    void this.replace({ ...this.state, [field]: value })
  }

  /** Answers whether it was written, or will be as soon as the core is back. */
  protected async replace(record: SettingRecord<Key>): Promise<boolean> {
    const isWritten = await this.showAndWrite(record, () => this.#put(record))
    // The core tries what it refused again with the next setting.
    if (!isWritten) await this.#put(this.state).catch(() => {})
    return isWritten
  }

  async #put(record: SettingRecord<Key>): Promise<void> {
    const refused = await KVHelper.put(this.#key, recordAt(this.#key).toJsonText(record))
    if (refused) throw refused
  }

  protected load(): SettingRecord<Key> {
    const text = KVHelper.get(this.#key)
    return text ? recordAt(this.#key).salvage(String(text)).record : this.empty()
  }

  /** What counts while nothing is stored. */
  protected empty(): SettingRecord<Key> {
    return recordAt(this.#key).of({})
  }
}
