import { PageMemory } from '#app/bridge/page_memory.ts'
import type { Editing } from '#common/editing/editing.ts'

const start = 'writing '

/**
 * An entry that somebody writes, as long as the diary hasn't answered for all of it. If this page ends the next one hands
 * it over: see `saveKeptWriting`.
 */
export class KeptWriting {
  /** Another window may write in the same entry. */
  readonly #name = `${start}${crypto.randomUUID()}`
  #letGo = () => {}

  constructor() {
    // As long as this page lives it saves them itself, however long the phone lets it sleep.
    const life = new Promise<void>((resolve) => {
      this.#letGo = resolve
    })
    void navigator.locks?.request(this.#name, () => life)
  }

  /** `unsaved` is all of the entry, or nothing when the diary has it as it is. */
  keep(unsaved: Editing | undefined): void {
    if (unsaved) PageMemory.keep(this.#name, JSON.stringify(unsaved))
    else PageMemory.drop(this.#name)
  }

  /** The entry is saved, or thrown away. */
  end(): void {
    PageMemory.drop(this.#name)
    this.#letGo()
  }

  /** Under what something is kept, also by pages that still live. */
  static names = (): readonly string[] => PageMemory.names(start)

  /** Calls `save` with it once its page has ended, if the page has left anything behind. */
  static async whenLeft(name: string, save: (kept: Editing) => Promise<void>): Promise<void> {
    const take = async () => {
      const kept = PageMemory.get(name)
      if (kept === null) return
      await save(JSON.parse(kept))
      PageMemory.drop(name)
    }
    await (navigator.locks ? navigator.locks.request(name, take) : take())
  }
}
