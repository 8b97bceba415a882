import type { Editing } from '#common/editing/editing.ts'
import { isEmptiedNewEntry } from '#common/editing/is_emptied_new_entry.ts'
import type { Instant } from '#common/time/instant.ts'
import { deleteFilesOfEntries } from '#core/db/media/delete_files_of_entries.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryPieceDao } from './entry_dao_api.ts'
import { setDeletionState } from './set_deletion_state.ts'

/** See `DiaryPieceDao.removeEmptied`. */
export function deleteEmptiedEntry(
  db: TableStore,
  { queryDiaryById }: Pick<DiaryPieceDao, 'queryDiaryById'>,
  editing: Editing,
  time: Instant,
  unsaved: readonly string[],
): void {
  const { id } = editing.diary
  const isGone = db.transaction(() => {
    const found = queryDiaryById(id)
    if (!found || !isEmptiedNewEntry(editing, found)) return false
    // This only marks the rows of the entry as deleted: photos that were cut out may still be pasted into another entry.
    return setDeletionState(db, id, 'bin', time) && setDeletionState(db, id, 'gone', time)
  })
  if (isGone) deleteFilesOfEntries(db, [id], unsaved)
}
