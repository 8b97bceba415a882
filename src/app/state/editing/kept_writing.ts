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
    // As long as this page lives it sees to that itself, however long the phone lets it sleep.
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

  /** The names under which pages that have ended have left some. */
  static async left(): Promise<readonly string[]> {
    const { held = [] } = (await navigator.locks?.query()) ?? {}
    return PageMemory.names(start).filter((left) => !held.some(({ name }) => name === left))
  }
}
