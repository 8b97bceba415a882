import type { TimelineCursor } from '#common/records/entry_lists/entry_list_query.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { SqlCondition } from './entry_conditions.ts'

/** With the newest entry first, the timeline starts today and leaves out entries with a future date. */
export const isInTimelineDateRange = (newestFirst: boolean): SqlCondition =>
  newestFirst ? ['date <= ?', TimeHelper.getUtcDate()] : ['true']

/**
 * Selects one page of the timeline. The next page starts after the last entry of the previous one (a cursor), not at a day or
 * an offset: one day can have hundreds of entries, and new ones may be added while the user scrolls.
 */
export function isOnTimelinePage(
  after: TimelineCursor | null,
  newestFirst: boolean,
  count: number,
): SqlCondition {
  const [order, beyond] = newestFirst ? (['DESC', '<'] as const) : (['ASC', '>'] as const)
  const rest = `ORDER BY date ${order}, time ${order}, id ${order} LIMIT ${count}`
  if (!after) {
    const [isListed, ...values] = isInTimelineDateRange(newestFirst)
    return [`${isListed} ${rest}`, ...values]
  }
  const { date, time, id } = after
  // The first SQL condition follows from the second, but lets SQLite use the index on `date`.
  return [`date ${beyond}= ? AND (date, time, id) ${beyond} (?, ?, ?) ${rest}`, date, date, time, id]
}
