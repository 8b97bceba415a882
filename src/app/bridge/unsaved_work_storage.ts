import { diaryFolder } from './connection.ts'

const storageNameOf = (name: string) => `kept ${diaryFolder()} ${name}`

/**
 * Unsaved work in `localStorage`. A phone may end a page without warning, and the next page finds the work here. Remove it as
 * soon as it is saved or discarded.
 */
export const UnsavedWorkStorage = {
  set(name: string, text: string): void {
    try {
      localStorage.setItem(storageNameOf(name), text)
    } catch {
      // The storage is full. Removes the stored version, because it is out of date. The open page still has everything.
      UnsavedWorkStorage.remove(name)
    }
  },

  get: (name: string): string | null => localStorage.getItem(storageNameOf(name)),

  remove: (name: string): void => localStorage.removeItem(storageNameOf(name)),

  /** Returns the names of all stored work whose name begins with `start`. */
  names: (start: string): readonly string[] =>
    Object.keys(localStorage).flatMap((storageName) =>
      storageName.startsWith(storageNameOf(start)) ? storageName.slice(storageNameOf('').length) : [],
    ),

  /** Returns all stored work, as the strings that `set` has stored. */
  all: (): readonly string[] =>
    UnsavedWorkStorage.names('').map((name) => UnsavedWorkStorage.get(name) ?? ''),
}
