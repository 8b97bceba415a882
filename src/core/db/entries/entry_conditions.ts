import { CalendarDay } from '#common/time/calendar_day.ts'
import { type DayRange, firstAndLastDay } from '#common/time/day_range.ts'
import type { SqlValue } from '#core/db/connection.ts'

/** SQL condition for an entry, and the values for its placeholders. */
export type SqlCondition = readonly [sql: string, ...values: SqlValue[]]

/** SQL for "is in this list". The whole list is passed as one JSON array, because SQLite limits the number of placeholders. */
export const inJsonArray = 'IN (SELECT value FROM json_each(?))'

/** Matches entries that have one of the tags or one of their child tags. */
export function hasTag(tagIds: readonly string[]): SqlCondition {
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

/** Matches entries that have no tag, or only deleted tags. */
export const hasNoTag = `id NOT IN (
  SELECT piece_id FROM vomo_diary_piece_tag_rel AS rel JOIN vomo_diary_tag AS tag ON tag.id = tag_id
  WHERE diary_deleted = 0 AND tag_deleted = 0 AND tag.deleted = 0)`

export const hasComment = 'id IN (SELECT diary FROM vomo_diary_comment WHERE deleted = 0)'

/**
 * Matches entries with the same month and day in a year before `beforeYear`. For 29 February, only entries of a 29 February
 * match.
 */
export function isOnSameDateBeforeYear(day: CalendarDay, beforeYear: number): SqlCondition {
  return [
    `date < ? AND date IN (
      SELECT DISTINCT date FROM vomo_diary_piece WHERE strftime('%m-%d', date / 1000, 'unixepoch') = ?)`,
    CalendarDay.of(beforeYear, 1, 1),
    new Date(day).toISOString().slice(5, 10),
  ]
}

export function isInDayRange(days: DayRange): SqlCondition {
  const bounds = firstAndLastDay(days)
  return bounds ? ['date BETWEEN ? AND ?', ...bounds] : ['true']
}
