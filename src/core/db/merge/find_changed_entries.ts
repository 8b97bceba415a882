import type { TableStore } from '#core/db/table_store.ts'
import { isNewerEntry } from './copy_newer_rows.ts'

/**
 * SQL condition: whether an entry or a comment has different update times or different edit histories on the two devices. The
 * histories can differ although the text is the same.
 */
const isChanged = 'ours.update_time <> theirs.update_time OR own.history IS NOT other.history'
const histories = `
  LEFT JOIN main.diary_entry_history AS own ON own.id = theirs.id
  LEFT JOIN source.diary_entry_history AS other ON other.id = theirs.id`

/** SQL condition: whether the path of the other device's photo belongs to another entry or comment on this device. */
const isOtherOwner = `theirs.deleted = 0 AND theirs.path NOT GLOB 'http*://*'
  AND theirs.ofWhich NOT IN (ifnull(ours.diary, ''), ifnull(ours.comment, ''))`

/** CROSS JOIN fixes the join order: SQLite must start with the few entries of the batch, not with the large tables. */
const findChanges = `
  WITH some AS (SELECT value AS id FROM json_each(?)),
    remarks AS (SELECT comment.id, diary FROM some CROSS JOIN source.vomo_diary_comment AS comment ON diary = some.id)
  SELECT id, max(isConflicting) AS isConflicting FROM (
    SELECT theirs.id, ours.event <> theirs.event OR own.history <> other.history AS isConflicting
    FROM some CROSS JOIN source.vomo_diary_piece AS theirs USING (id)
    LEFT JOIN main.vomo_diary_piece AS ours ON ours.id = theirs.id ${histories}
    WHERE ours.id IS NULL OR ours.event <> theirs.event OR ${isChanged} OR ${isNewerEntry('theirs', 'ours')}
    UNION ALL
    SELECT remarks.diary, ours.comment <> theirs.comment OR own.history <> other.history
    FROM remarks CROSS JOIN source.vomo_diary_comment AS theirs USING (id)
    LEFT JOIN main.vomo_diary_comment AS ours ON ours.id = theirs.id ${histories}
    WHERE ours.id IS NULL OR ours.comment <> theirs.comment OR ${isChanged}
    UNION ALL
    SELECT owner, 0
    FROM (
      SELECT some.id AS owner, path, update_time, diary AS ofWhich, deleted
      FROM some CROSS JOIN source.diary_media ON diary = some.id
      UNION ALL
      SELECT remarks.diary, path, update_time, comment, deleted
      FROM remarks CROSS JOIN source.diary_media ON comment = remarks.id
    ) AS theirs LEFT JOIN main.diary_media AS ours USING (path)
    WHERE ours.path IS NULL OR theirs.update_time > ours.update_time OR ${isOtherOwner}
    UNION ALL
    SELECT some.id, 0 FROM some CROSS JOIN source.vomo_diary_piece_tag_rel AS theirs ON theirs.piece_id = some.id
    LEFT JOIN main.vomo_diary_piece_tag_rel AS ours ON ours.id = theirs.id
    WHERE ours.id IS NULL OR theirs.create_time > ours.create_time
      OR theirs.tag_deleted_time > ours.tag_deleted_time OR theirs.diary_deleted_time > ours.diary_deleted_time
  ) GROUP BY id`

const missingHere = `
  SELECT value AS id FROM json_each(?)
  WHERE value IN (SELECT id FROM source.vomo_diary_piece) AND value NOT IN (SELECT id FROM main.vomo_diary_piece)`

/**
 * Compares a batch of entries in the other device's database with those in this one. Returns the ids in three lists: `missing`
 * entries don't exist here, `conflicting` entries have different texts, so that they may have been edited on both devices, and
 * `changed` entries differ only in other ways, such as tags, media or a new comment.
 */
export function findChangedEntries(here: TableStore, ids: readonly string[]) {
  const missing = here.all<{ id: string }>(missingHere, JSON.stringify(ids)).map(({ id }) => id)
  const missingIds = new Set(missing)
  const existing = JSON.stringify(ids.filter((id) => !missingIds.has(id)))
  const found = here.all<{ id: string; isConflicting: number | null }>(findChanges, existing)
  const [conflicting, changed]: [string[], string[]] = [[], []]
  for (const { id, isConflicting } of found) (isConflicting ? conflicting : changed).push(id)
  return { missing, conflicting, changed }
}
