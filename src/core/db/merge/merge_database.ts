/*
 * Overview of this folder. `AppDb.merge` merges the database of another device into ours. `AppDb.openCopy` has opened and
 * sanitized that database before.
 *
 * For most rows the last write wins (`copy_newer_rows.ts`). Special cases are photos whose file and path were replaced
 * (`merge_file_replacements.ts`), different photos with the same path (`resolve_path_conflict.ts`), and one photo that was
 * imported on both devices (`merge_duplicate_media.ts`). Texts and properties, such as moods, are merged by their edit
 * histories (`merge_conflicting_texts.ts`).
 *
 * An entry that was deleted for good returns to the recycle bin if the other device has text, comments or media of it that the
 * deleting device had never received (`deleted_with_unseen_additions.ts`).
 *
 * Four tables store what merges need to know:
 *
 * - `diary_known_text`: the last text of an entry or a comment that other devices could receive. A row is added by the first
 * change after that, or with the time 0 for a new entry. A row with the time 0 gets the text that the entry had when the app
 * started, if it is changed later. The row is deleted when a snapshot with the change has been uploaded.
 * - `diary_entry_history`: the edit history of an entry or a comment. It is updated when a change is packed into a snapshot,
 * before and after a merge of the entry, and at each start. It is deleted long after the entry was deleted for good. Only this
 * table is sent to other devices. Older app versions ignore it.
 * - `diary_known_snapshot`: the snapshots that have been merged, and for our own snapshots the state of the database that they
 * contain. A row is added after a merge or an upload. The oldest is deleted when there are more than 500, and all are deleted
 * when data may be missing here.
 * - `diary_own_file`: one row that must match the mark file beside the database. Both are renewed with each snapshot for other
 * devices. If they don't match, the database was restored from a backup (`detect_restored_backup.ts`).
 *
 * An example: phone, tablet and desktop have the entry "Lake".
 *
 * 1. The user changes it to "Lake at dusk" on the phone. `diary_known_text` now contains "Lake" there.
 * 2. The phone syncs. Its snapshot contains a history: it started with "Lake", then " at dusk" was added. After the upload, the
 * phone deletes the row in `diary_known_text`.
 * 3. Meanwhile the user has changed the entry to "The Lake" on the tablet, which now receives the snapshot. The tablet creates
 * its own history from its `diary_known_text`. Both histories started with "Lake", so they can be merged: "The Lake at
 * dusk". The phone gets the same text with its next sync.
 * 4. The desktop was off, and its entry is unchanged. It copies the tablet's row and history. The phone's older snapshot then
 * contains nothing new for it.
 */

import { setImmediate as nextTurn } from 'node:timers/promises'
import { chunk } from '#common/collections/chunk.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { recordEditsInSnapshot } from './crdt_history_table.ts'
import { findChangedEntries } from './find_changed_entries.ts'
import { copyMissingEntries, mergeBatch } from './merge_batch.ts'
import { mergeDuplicateTags } from './merge_duplicate_tags.ts'
import { withAttachedDiary } from './with_attached_diary.ts'

/**
 * Number of entries per transaction if their texts were changed on both devices. Merging the texts of one entry takes some
 * milliseconds.
 */
const conflictsPerBatch = 5

/**
 * Target duration of a merge transaction in ms: too short to be noticed, but long enough that most of the time isn't spent on
 * starting and committing.
 */
const targetDuration = 30
const [minBatch, maxBatch] = [10, 1000]

/** SQL for the ids of all entries, including entries of which only comments, media or tag links exist. */
const entries = `
  SELECT id FROM vomo_diary_piece
  UNION SELECT DISTINCT diary FROM vomo_diary_comment
  UNION SELECT DISTINCT piece_id FROM vomo_diary_piece_tag_rel
  UNION SELECT DISTINCT diary FROM diary_media WHERE diary <> ''`

/**
 * Merges the newer rows of another device's database into this one. Rows that exist only here stay. It works in small batches
 * of entries, so that it never blocks the user for long. If it is interrupted, the next merge continues. Calls `onBatch` after
 * each transaction.
 */
export async function mergeDatabase(here: TableStore, there: TableStore, onBatch = () => {}): Promise<void> {
  await recordEditsInSnapshot(there, there)
  /** Does one step of the merge. Returns how long the step has blocked the process, in ms. */
  const merge = async (work: () => unknown): Promise<number> => {
    const start = performance.now()
    work()
    onBatch()
    const duration = performance.now() - start
    await nextTurn()
    return duration
  }
  await here.withBackgroundCheckpoints(async (checkpoint) =>
    withAttachedDiary(here, there, async () => {
      await merge(() => mergeBatch(here))
      const all = there.all<{ id: string }>(entries).map(({ id }) => id)
      for (let from = 0, size = minBatch; from < all.length; ) {
        const start = performance.now()
        const { missing, conflicting, changed } = findChangedEntries(here, all.slice(from, from + size))
        let duration = performance.now() - start
        await nextTurn()
        if (missing.length > 0) {
          duration = Math.max(
            duration,
            await merge(() => copyMissingEntries(here, missing) || mergeBatch(here, missing)),
          )
        }
        if (changed.length > 0) duration = Math.max(duration, await merge(() => mergeBatch(here, changed)))
        for (const some of chunk(conflicting, conflictsPerBatch)) await merge(() => mergeBatch(here, some))
        from += size
        size = Math.round(
          Math.min(Math.max((size * targetDuration) / duration, minBatch), size * 2, maxBatch),
        )
        checkpoint()
      }
    }),
  )
  await merge(() => here.transaction(() => mergeDuplicateTags(here)))
}
