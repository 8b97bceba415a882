import { diaryFolder } from '#app/bridge/connection.ts'
import type { Editing } from '#common/editing/editing.ts'

const placeOf = (id = '') => `writing ${diaryFolder()} ${id}`

/**
 * What the diary can't take at the moment also stands in the browser's storage. A page may end without a word, and the
 * next one hands it over: see `saveKeptWriting`.
 */
export const KeptWriting = {
  keep(editing: Editing): void {
    try {
      localStorage.setItem(placeOf(editing.diary.id), JSON.stringify(editing))
    } catch {
      // It is full. The open page still has everything.
    }
  },

  drop(id: string): void {
    localStorage.removeItem(placeOf(id))
  },

  all(): readonly Editing[] {
    const places = Object.keys(localStorage).filter((place) => place.startsWith(placeOf()))
    return places.map((place) => JSON.parse(localStorage.getItem(place) ?? ''))
  },
}
