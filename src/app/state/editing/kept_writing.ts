import { PageMemory } from '#app/bridge/page_memory.ts'
import type { Editing } from '#common/editing/editing.ts'

const nameOf = (id: string) => `writing ${id}`

let letGo: (() => void) | undefined

/** An entry that the diary can't take at the moment. The next page hands it over: see `saveKeptWriting`. */
export const KeptWriting = {
  keep(editing: Editing): void {
    const name = nameOf(editing.diary.id)
    PageMemory.keep(name, JSON.stringify(editing))
    // As long as this page lives it sees to that itself, however long the phone lets it sleep.
    if (letGo) return
    const hold = new Promise<void>((resolve) => {
      letGo = resolve
    })
    void navigator.locks?.request(name, () => hold)
  },

  drop(id: string): void {
    PageMemory.drop(nameOf(id))
    letGo?.()
    letGo = undefined
  },

  /** Those whose pages have ended. */
  async left(): Promise<readonly Editing[]> {
    const all = PageMemory.all(nameOf('')).map((text): Editing => JSON.parse(text))
    const { held = [] } = (await navigator.locks?.query()) ?? {}
    return all.filter(({ diary }) => !held.some(({ name }) => name === nameOf(diary.id)))
  },
}
