/*
 * Turns a batch of prepared entries into database rows and sends them to a worker thread as one
 * unit. `collectRows` gathers the rows of entries, media, comments and tags, and the change
 * records join them. Nothing is noted in `written` until the thread has finished, so after a
 * failure the caller can write the same entries in another way.
 */
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { BulkInsertThread } from '#core/db/bulk_insert_thread.ts'
import { RowsForBulkInsert } from '#core/db/rows_for_bulk_insert.ts'
import type { AddOptions } from './add_or_update_entries.ts'
import {
  changeRecordsOf,
  commentRow,
  entryRow,
  mediaRows,
  type PreparedEntry,
  sourceChangeTime,
  tagRelationRow,
} from './entry_rows.ts'

/**
 * Writes new entries in a worker thread, while the next ones are read. Throws and writes nothing if any of their rows exists
 * already, for example because another entry has the same photo.
 */
export async function bulkInsertEntries(
  thread: BulkInsertThread,
  entries: readonly PreparedEntry[],
  { updateTime, written, changes }: AddOptions,
): Promise<void> {
  const rows = new RowsForBulkInsert()
  for (const ready of entries) collectRows(rows, ready, updateTime)
  changes.record(
    updateTime,
    entries.flatMap(({ entry }) => changeRecordsOf(entry, entry.id)),
    rows,
  )
  await thread.add(rows)
  // Entries without any change time are noted with 0.
  for (const { entry } of entries) written.set(entry.id, sourceChangeTime(entry))
}

function collectRows(
  rows: RowsForBulkInsert,
  { entry, tagIds, medias, mediasOfComments }: PreparedEntry,
  updateTime: Instant,
): void {
  // An entry without a creation time lends its own time to its media, so that their creation time
  // doesn't depend on the moment of the import.
  const { id, time, createTime = time, comments = [] } = entry
  rows.insert(diaryPiece, entryRow(entry, id, updateTime))
  for (const row of mediaRows({ diary: id, comment: null }, medias, createTime, updateTime)) {
    rows.insert(diaryMediaTable, row)
  }
  for (const comment of comments) {
    const medias = mediasOfComments.get(comment.id) ?? []
    rows.insert(diaryComment, commentRow(comment, id, medias.length, updateTime))
    // Exactly one of the two is set, which tells media of a comment from media of the entry
    // itself.
    const owner = { diary: null, comment: comment.id }
    for (const row of mediaRows(owner, medias, comment.time, updateTime)) rows.insert(diaryMediaTable, row)
  }
  for (const [position, tagId] of tagIds.entries())
    rows.insert(diaryPieceTagRel, tagRelationRow(id, entry, tagId, position))
}
