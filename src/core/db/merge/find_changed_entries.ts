import type { TableStore } from '#core/db/table_store.ts'

/** Somebody has changed the row since, or it has come to say the same in another way. */
const isOther = 'ours.update_time <> theirs.update_time OR own.history IS NOT other.history'
const histories = `
  LEFT JOIN main.diary_entry_history AS own ON own.id = theirs.id
  LEFT JOIN whole.diary_entry_history AS other ON other.id = theirs.id`

/** Two photos have come to one name. */
const isOfOther = `theirs.deleted = 0 AND theirs.path NOT GLOB 'http*://*'
  AND theirs.ofWhich NOT IN (ifnull(ours.diary, ''), ifnull(ours.comment, ''))`

/** "CROSS JOIN" keeps SQLite on the way from the few entries to what belongs to them. */
const news = `
  WITH some AS (SELECT value AS id FROM json_each(?)),
    remarks AS (SELECT comment.id, diary FROM some CROSS JOIN whole.vomo_diary_comment AS comment ON diary = some.id)
  SELECT id, max(isApart) AS isApart FROM (
    SELECT theirs.id, ours.event <> theirs.event OR own.history <> other.history AS isApart
    FROM some CROSS JOIN whole.vomo_diary_piece AS theirs USING (id)
    LEFT JOIN main.vomo_diary_piece AS ours ON ours.id = theirs.id ${histories}
    WHERE ours.id IS NULL OR ours.event <> theirs.event OR ${isOther}
    UNION ALL
    SELECT remarks.diary, ours.comment <> theirs.comment OR own.history <> other.history
    FROM remarks CROSS JOIN whole.vomo_diary_comment AS theirs USING (id)
    LEFT JOIN main.vomo_diary_comment AS ours ON ours.id = theirs.id ${histories}
    WHERE ours.id IS NULL OR ours.comment <> theirs.comment OR ${isOther}
    UNION ALL
    SELECT owner, 0
    FROM (
      SELECT some.id AS owner, path, update_time, diary AS ofWhich, deleted
      FROM some CROSS JOIN whole.diary_media ON diary = some.id
      UNION ALL
      SELECT remarks.diary, path, update_time, comment, deleted FROM remarks CROSS JOIN whole.diary_media ON comment = remarks.id
    ) AS theirs LEFT JOIN main.diary_media AS ours USING (path)
    WHERE ours.path IS NULL OR theirs.update_time > ours.update_time OR ${isOfOther}
    UNION ALL
    SELECT some.id, 0 FROM some CROSS JOIN whole.vomo_diary_piece_tag_rel AS theirs ON theirs.piece_id = some.id
    LEFT JOIN main.vomo_diary_piece_tag_rel AS ours ON ours.id = theirs.id
    WHERE ours.id IS NULL OR theirs.create_time > ours.create_time
      OR theirs.tag_deleted_time > ours.tag_deleted_time OR theirs.diary_deleted_time > ours.diary_deleted_time
  ) GROUP BY id`

const unknownHere = `
  SELECT value AS id FROM json_each(?)
  WHERE value IN (SELECT id FROM whole.vomo_diary_piece) AND value NOT IN (SELECT id FROM main.vomo_diary_piece)`

/**
 * Finds among some entries those of which another diary tells something new, or of what belongs to them: the ones that this
 * one has not, those in which both devices may have written, and the others.
 */
export function findChangedEntries(here: TableStore, ids: readonly string[]) {
  const fresh = here.all<{ id: string }>(unknownHere, JSON.stringify(ids)).map(({ id }) => id)
  const unknown = new Set(fresh)
  const known = JSON.stringify(ids.filter((id) => !unknown.has(id)))
  const found = here.all<{ id: string; isApart: number | null }>(news, known)
  const [apart, others]: [string[], string[]] = [[], []]
  for (const { id, isApart } of found) (isApart ? apart : others).push(id)
  return { fresh, apart, others }
}
