import type { Editing } from './editing.ts'

/** An entry with unsaved changes, as a page leaves it in the browser's storage. The next page reads it from there. */
export interface RecoverableUnsavedEntry extends Editing {
  /**
   * Whether this is the last state of the unsaved entry, stored while the page was closed normally. Earlier app versions don't
   * store this field.
   */
  readonly isFinal?: boolean
}

/**
 * Names under which some fields of an unsaved entry are stored. They differ from the names in the code but can't change,
 * because another app version may read or have written them.
 */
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

export const RecoverableUnsavedEntry = {
  fromString: (text: string) => renameFields(JSON.parse(text), names) as unknown as RecoverableUnsavedEntry,
  toJsonText: (entry: RecoverableUnsavedEntry): string => JSON.stringify(renameFields(entry, storedNames)),
}
