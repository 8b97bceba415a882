import { onCoreEvent } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import type { SettingValue } from '#common/settings/setting_value.ts'

/**
 * One value of the key-value store. A change shows at once and is written at once. Changes by the core, or by another tab that
 * has had the diary, show automatically.
 */
export abstract class SettingNotifier<T> extends Notifier<T> {
  readonly #key: string

  constructor(key: string) {
    super()
    this.#key = key
  }

  /** Converts a stored value. Must accept any value, also a missing or invalid one. */
  protected abstract fromStored(stored: SettingValue | undefined): T
  protected abstract toStored(value: T): SettingValue

  build(): T {
    const stop = onCoreEvent('settingChanged', ({ key }) => {
      if (key === this.#key) this.state = this.load()
    })
    this.ref.onDispose(stop)
    return this.load()
  }

  protected load(): T {
    return this.fromStored(KVHelper.get(this.#key))
  }

  /** Changes the value. Returns whether it was written, or will be as soon as the core is back. */
  protected async replace(value: T): Promise<boolean> {
    const isWritten = await this.showAndWrite(value, () => this.#put(value))
    // The core has refused the new value, but would write it together with the next setting. So this replaces it by the
    // previous value.
    if (!isWritten) await this.#put(this.state).catch(() => {})
    return isWritten
  }

  async #put(value: T): Promise<void> {
    const error = await KVHelper.put(this.#key, this.toStored(value))
    if (error) throw error
  }
}
