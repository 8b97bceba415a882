import { diaryPiece } from '#common/tables/entry_table.ts'
import { sanitizeValue } from './sanitize_snapshot.ts'

/** Values that the user chooses for an entry, such as mood and place, by field name. */
export type EntryProperties = Readonly<Record<string, string | number>>

/**
 * Fields of an entry that the user doesn't choose: the text, and values that the app sets itself. All other fields are chosen
 * by the user.
 */
const automaticFields = [
  'id',
  'event',
  'thought',
  'image',
  'deleted',
  'deletedTime',
  'createTime',
  'updateTime',
  'wordCount',
  'imageCount',
  'thoughtCount',
]

export const userChosenColumns = diaryPiece.columns.filter(({ field }) => !automaticFields.includes(field))

/**
 * Returns those properties from an edit history that are valid for an entry. A history from another device may contain
 * anything.
 */
export function toValidProperties(stored: Readonly<Record<string, unknown>>): EntryProperties {
  const found = userChosenColumns.map((column) => [column, stored[column.field]] as const)
  const isValid = ([column, value]: (typeof found)[number]) =>
    (typeof value === 'string' || typeof value === 'number') && sanitizeValue(column, value) === value
  return Object.fromEntries(
    found.filter(isValid).map(([{ field }, value]) => [field, value]),
  ) as EntryProperties
}
