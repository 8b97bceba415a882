import { diaryPiece } from '#common/tables/diary_piece.ts'

/** What a person chooses for an entry beside its text, by the fields of its row. */
export type Facts = Readonly<Record<string, string | number>>

const chosen = [
  'date',
  'time',
  'mood',
  'weather',
  'location',
  'extra',
  'festival',
  'blur',
  'star',
  'isCapsule',
]

/** SQL that answers them as JSON, always in the same way. */
export function factsOf(row: string): string {
  const columns = diaryPiece.columns.filter(({ field }) => chosen.includes(field))
  return `json_object(${columns.map(({ field, sqlName }) => `'${field}', ${row}.${sqlName}`)})`
}
