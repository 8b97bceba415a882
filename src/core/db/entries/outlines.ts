/*
 * Translates the description of a list into an SQL condition and reads the matching entries in
 * short form. `isIn` chooses the condition and `select` runs it on entries that aren't deleted.
 * The timeline is read page by page and so has a condition of its own in `getOutlines`, whereas
 * the check after a change uses `isIn` for every kind of list.
 */
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { EntryListQuery } from '#common/records/entry_lists/entry_list_query.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hasComment, hasNoTag, hasTag, inJsonArray, type SqlCondition } from './entry_conditions.ts'
import { isOnSameDateInAnyYear, isOnThisDay } from './on_this_day_conditions.ts'
import { isInTimelineDateRange, isOnTimelinePage } from './timeline_conditions.ts'

/** SQL columns of an entry's short form (`DiaryOutline`). The query must use `piece` as the alias of the entry table. */
export const outlineColumns = `
  id, date, time, star, word_count AS wordCount, image_count AS imageCount, is_capsule AS isCapsule,
  ifnull((SELECT max(create_time) FROM vomo_diary_comment AS comment
    WHERE comment.diary = piece.id AND comment.deleted = 0), 0) AS commentTime`

/** Returns the entries of a list in a short form. The page loads the full entries when they are scrolled into view. */
export function getOutlines(db: TableStore, query: EntryListQuery): DiaryOutline[] {
  if (query.of !== 'timeline') return select(db, isIn(db, query))
  return select(db, isOnTimelinePage(query.after, query.newestFirst, query.count))
}

/**
 * If `a`, `b` and `c` have changed, `c` is deleted and only `a` has the tag of the list,
 * `existing` holds `a` and `b`, and `matching` holds the id of `a`.
 */
export function getChangedOutlines(db: TableStore, ids: readonly string[], query: EntryListQuery) {
  const [isInList, ...values] = isIn(db, query)
  const among = JSON.stringify(ids)
  return {
    existing: select(db, [`id ${inJsonArray}`, among]),
    matching: select(db, [`id ${inJsonArray} AND ${isInList}`, among, ...values]).map(({ id }) => id),
  }
}

/**
 * SQLite has no boolean type, so `isCapsule` arrives as a number and is converted for each row.
 */
function select(db: TableStore, [condition, ...values]: SqlCondition): DiaryOutline[] {
  return db
    .all<DiaryOutline>(
      `SELECT ${outlineColumns} FROM vomo_diary_piece AS piece WHERE deleted = 0 AND ${condition}`,
      ...values,
    )
    .map((row) => ({ ...row, isCapsule: Boolean(row.isCapsule) }))
}

/**
 * Returns the condition first, then its values in the order of their placeholders.
 */
function isIn(db: TableStore, query: EntryListQuery): SqlCondition {
  switch (query.of) {
    case 'day':
      return ['date = ?', query.day]
    case 'timeline':
      // Covers the date range without regard to pages. Only `getChangedOutlines` gets here, since
      // `getOutlines` handles the timeline itself.
      return isInTimelineDateRange(query.newestFirst)
    case 'this day':
      return isOnThisDay(db, query.withThisYear)
    case 'month and day':
      return isOnSameDateInAnyYear(query.day)
    case 'capsules':
      return ['is_capsule = 1']
    case 'commented':
      return [hasComment]
    case 'starred':
      return ['star > 0']
    case 'untagged':
      return [hasNoTag]
    case 'tag':
      return hasTag([query.id])
    case 'these':
      return [`id ${inJsonArray}`, JSON.stringify(query.ids)]
  }
}
