/*
 * Reads the undeleted entries that match an SQL condition, then the tags of just these entries,
 * and joins both in memory. The entries come first because their ids limit the second query.
 */
import { bodyFromPlainText } from '#common/body/body_from_plain_text.ts'
import { groupBy } from '#common/collections/group_by.ts'
import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import { inJsonArray, type SqlCondition } from '#core/db/entries/entry_conditions.ts'
import { outlineColumns } from '#core/db/entries/outlines.ts'
import type { TableStore } from '#core/db/table_store.ts'

export function readSearchResults(
  db: TableStore,
  [condition, ...values]: SqlCondition,
): FilterableSearchHit[] {
  // The placeholder in the SELECT list stands before those of the condition, so the empty body
  // must be passed before `values`.
  const found = db.all<Omit<FilterableSearchHit, 'tagIds'>>(
    `SELECT ${outlineColumns}, location, mood, weather, event NOT IN ('', ?) AS hasText,
       EXISTS (SELECT 1 FROM diary_media WHERE diary = piece.id AND deleted = 0) AS hasMedia
     FROM vomo_diary_piece AS piece
     WHERE deleted = 0 AND ${condition}`,
    // An import may create entries that contain only an empty line. They count as having no text.
    bodyFromPlainText(''),
    ...values,
  )
  const links = db.all<{ diary: string; tag: string }>(
    `SELECT piece_id AS diary, tag_id AS tag FROM vomo_diary_piece_tag_rel
     WHERE diary_deleted = 0 AND tag_deleted = 0 AND piece_id ${inJsonArray}`,
    JSON.stringify(found.map(({ id }) => id)),
  )
  const linksOf = groupBy(links, ({ diary }) => diary)
  // SQLite returns 0 or 1 for these conditions, hence the conversion. An entry without tags gets
  // an empty list.
  return found.map((diary) => ({
    ...diary,
    isCapsule: Boolean(diary.isCapsule),
    hasText: Boolean(diary.hasText),
    hasMedia: Boolean(diary.hasMedia),
    tagIds: linksOf.get(diary.id)?.map(({ tag }) => tag) ?? [],
  }))
}
