import { PageMemory } from '#app/bridge/page_memory.ts'
import type { Editing } from '#common/editing/editing.ts'

/** An entry that the diary can't take at the moment. The next page hands it over: see `saveKeptWriting`. */
export const KeptWriting = {
  keep: (editing: Editing): void => PageMemory.keep(`writing ${editing.diary.id}`, JSON.stringify(editing)),
  drop: (id: string): void => PageMemory.drop(`writing ${id}`),
  all: (): readonly Editing[] => PageMemory.all('writing ').map((text) => JSON.parse(text)),
}
