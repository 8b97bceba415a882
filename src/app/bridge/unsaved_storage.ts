import { diaryFolder } from './connection.ts'

const storageNameOf = (name: string) => `kept ${diaryFolder()} ${name}`

/**
 * Unsaved work in `localStorage`. A phone may end a page without warning, and the next page finds the work here. Remove it as
 * soon as it is saved or discarded.
 */
export const UnsavedStorage = {
  set(name: string, text: string): void {
    try {
      localStorage.setItem(storageNameOf(name), text)
    } catch {
      // The storage is full. The open page still has everything, and the stored version is out of date.
      UnsavedStorage.remove(name)
    }
  },

  get: (name: string): string | null => localStorage.getItem(storageNameOf(name)),

  remove: (name: string): void => localStorage.removeItem(storageNameOf(name)),

  /** Returns the names of all stored texts that begin with `start`. */
  names: (start: string): readonly string[] =>
    Object.keys(localStorage).flatMap((storageName) =>
      storageName.startsWith(storageNameOf(start)) ? storageName.slice(storageNameOf('').length) : [],
    ),

  /** Returns all stored texts. */
  all: (): readonly string[] => UnsavedStorage.names('').map((name) => UnsavedStorage.get(name) ?? ''),
}
