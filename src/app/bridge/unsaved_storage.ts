import { diaryFolder } from './connection.ts'

/** With this begins whatever pages keep, of whichever diary. */
export const unsavedPrefix = 'kept '

const placeOf = (name: string) => `${unsavedPrefix}${diaryFolder()} ${name}`

/**
 * What somebody has begun and the diary doesn't have yet, in the browser's own storage. A phone ends pages without a word,
 * and the next page finds it here. Whoever keeps something drops it as soon as it is saved or thrown away.
 */
export const UnsavedStorage = {
  keep(name: string, text: string): void {
    try {
      localStorage.setItem(placeOf(name), text)
    } catch {
      // It is full. The open page still has everything, and what was kept before is out of date.
      UnsavedStorage.drop(name)
    }
  },

  get: (name: string): string | null => localStorage.getItem(placeOf(name)),

  drop: (name: string): void => localStorage.removeItem(placeOf(name)),

  /** Under what something is kept, as far as it begins so. */
  names: (start: string): readonly string[] =>
    Object.keys(localStorage).flatMap((place) =>
      place.startsWith(placeOf(start)) ? place.slice(placeOf('').length) : [],
    ),

  /** All that is kept. */
  all: (): readonly string[] => UnsavedStorage.names('').map((name) => UnsavedStorage.get(name) ?? ''),
}
