/*
 * Builds one SELECT whose WHERE clause grows with the review settings, and lets the database
 * shuffle the matches. Each condition is a pair of SQL text and its values. The texts are joined
 * with AND and the values flattened in the same order, so every placeholder meets its own value.
 */
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hasTag, inJsonArray, isInDayRange, type SqlCondition } from './entry_conditions.ts'

const maxEntries = 100

/** Returns the ids of up to a hundred random entries. The page then loads only these entries. */
export function pickRandomEntries(db: TableStore, config: RandomReviewConfigEntity): string[] {
  const { displayType, tags, tagOr, showBlurDiary } = config
  const conditions: SqlCondition[] = [['deleted = 0 AND is_capsule = 0'], isInDayRange(config)]
  if (!showBlurDiary) conditions.push(['blur = 0'])
  if (displayType === 'justImage')
    conditions.push(['EXISTS (SELECT 1 FROM diary_media WHERE diary = piece.id AND deleted = 0)'])
  if (tags.length > 0) conditions.push(hasTag(tags.map(({ id }) => id)))
  // Without `tagOr`, each chosen tag adds its own condition. For tag 1 with child 2, a link to 2
  // is enough, but a second chosen tag needs a link too.
  if (!tagOr) conditions.push(...tags.map(({ id, children }) => hasTagOfGroup([id, ...children.map(idOf)])))
  return db
    .all<{ id: string }>(
      `SELECT id FROM vomo_diary_piece AS piece WHERE ${conditions.map(([sql]) => sql).join(' AND ')}
       ORDER BY random() LIMIT ${maxEntries}`,
      ...conditions.flatMap(([, ...values]) => values),
    )
    .map(idOf)
}

const idOf = ({ id }: { readonly id: string }) => id

const hasTagOfGroup = (tagIds: readonly string[]): SqlCondition => [
  `id IN (
    SELECT piece_id FROM vomo_diary_piece_tag_rel WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag_id ${inJsonArray})`,
  JSON.stringify(tagIds),
]
