import type { Editing } from './editing.ts'

/** An unsaved entry, as a page leaves it in the browser's storage for the next page. */
export interface UnsavedEntry extends Editing {
  /** Whether this is the final state of a page that was closed normally. Earlier app versions don't store this field. */
  readonly isFinal?: boolean
}

/** Stored names of fields that have another name in the code. They can't change: the next page may have another app version. */
const storedNames: Readonly<Record<string, string>> = {
  wasNew: 'hasBegunHere',
  unconfirmedSave: 'unanswered',
  uncopiedKeys: 'waiting',
  keysEverInText: 'named',
  keysNotYetInText: 'meant',
}
const names = Object.fromEntries(Object.entries(storedNames).map(([name, stored]) => [stored, name]))

const renameFields = (fields: object, names: Readonly<Record<string, string>>) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [names[name] ?? name, value]))

export const UnsavedEntry = {
  fromString: (text: string) => renameFields(JSON.parse(text), names) as unknown as UnsavedEntry,
  toJsonText: (entry: UnsavedEntry): string => JSON.stringify(renameFields(entry, storedNames)),
}
