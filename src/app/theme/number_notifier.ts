import { onCore } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'

/** A choice that the key-value store keeps as a whole number. */
export abstract class NumberNotifier<Choice> extends Notifier<Choice> {
  protected abstract readonly key: string
  /** Whatever is stored, also nothing and nonsense. */
  protected abstract fromStored(stored: unknown): Choice
  protected abstract toStored(choice: Choice): number

  build(): Choice {
    const read = () => this.fromStored(KVHelper.get(this.key))
    const stop = onCore('settingChanged', ({ key }) => {
      if (key === this.key) this.state = read()
    })
    this.ref.onDispose(stop)
    return read()
  }

  update(choice: Choice): void {
    if (choice === this.state) return
    this.state = choice
    void KVHelper.put(this.key, this.toStored(choice))
  }
}
