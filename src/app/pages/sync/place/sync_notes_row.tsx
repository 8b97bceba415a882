/*
 * Passes four sync description texts, in a fixed order, to `NotesRow`.
 */
import { NotesRow } from '#app/pages/sync/notes_row.tsx'
import { S } from '#common/texts/s.ts'

export function SyncNotesRow() {
  return (
    <NotesRow
      notes={[S.syncDescFilterThisDevice, S.syncDescAutoSync, S.syncDescManualSync, S.syncDescMoreInfo]}
    />
  )
}
