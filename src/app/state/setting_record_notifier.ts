import {
  type SettingRecord,
  type SettingRecordKey,
  settingRecordAt,
} from '#common/settings/setting_records.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'
import { SettingNotifier } from './setting_notifier.ts'

/**
 * A record of the key-value store. Pages watch and change single fields:
 *
 *     const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
 *     useNotifier(diaryConfigStateProvider).change('twentyFour', false)
 *
 * A new record needs a row in `setting_records.ts`.
 */
export class SettingRecordNotifier<Key extends SettingRecordKey> extends SettingNotifier<SettingRecord<Key>> {
  readonly #record: ReturnType<typeof settingRecordAt<Key>>

  constructor(key: Key) {
    super(key)
    this.#record = settingRecordAt(key)
  }

  change<Field extends keyof SettingRecord<Key>>(field: Field, value: SettingRecord<Key>[Field]): void {
    void this.replace({ ...this.state, [field]: value })
  }

  protected fromStored(stored: SettingValue | undefined): SettingRecord<Key> {
    return stored ? this.#record.salvage(String(stored)).record : this.empty()
  }

  protected toStored(record: SettingRecord<Key>): string {
    return this.#record.toJsonText(record)
  }

  /** Returns the record that is used while nothing is stored. */
  protected empty(): SettingRecord<Key> {
    return this.#record.of({})
  }
}
