import { type DayRange, dayBounds } from '#common/time/day_bounds.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { SqlValue } from '#core/db/connection.ts'

/** What an entry must fulfil, with the values for its question marks. */
export type Condition = readonly [sql: string, ...values: SqlValue[]]

/** Takes any number of values as one: SQLite refuses more than some thousands of question marks. */
export const inJsonArray = 'IN (SELECT value FROM json_each(?))'

/** The entry has one of the tags or of the living tags below them. */
export function hasTag(tagIds: readonly string[]): Condition {
  const ids = JSON.stringify(tagIds)
  return [
    `id IN (
      SELECT piece_id FROM vomo_diary_piece_tag_rel WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag_id IN (
        SELECT value FROM json_each(?)
        UNION SELECT id FROM vomo_diary_tag WHERE deleted = 0 AND parent_tag_id ${inJsonArray}))`,
    ids,
    ids,
  ]
}

/** A deleted tag counts for nothing. */
export const hasNoTag = `id NOT IN (
  SELECT piece_id FROM vomo_diary_piece_tag_rel AS rel JOIN vomo_diary_tag AS tag ON tag.id = tag_id
  WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag.deleted = 0)`

export const hasComment = 'id IN (SELECT diary FROM vomo_diary_comment WHERE deleted = 0)'

/** The entry is of this month and day in a year before that one. 29 February finds itself only. */
export function isOnDayLike(day: DayMs, beforeYear: number): Condition {
  return [
    `date < ? AND date IN (
      SELECT DISTINCT date FROM vomo_diary_piece WHERE strftime('%m-%d', date / 1000, 'unixepoch') = ?)`,
    DayMs.of(beforeYear, 1, 1),
    new Date(day).toISOString().slice(5, 10),
  ]
}

export function isOnDays(days: DayRange): Condition {
  const bounds = dayBounds(days)
  return bounds ? ['date BETWEEN ? AND ?', ...bounds] : ['true']
}
