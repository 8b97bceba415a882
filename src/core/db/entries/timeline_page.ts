import type { TimelineCursor } from '#common/records/entries/outline_query.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { Condition } from './entry_conditions.ts'

/** On the way to the past it begins today: what is dated ahead comes on the way to the future only. */
export const isOnTimeline = (toPast: boolean): Condition =>
  toPast ? ['date <= ?', TimeHelper.getUtcDate()] : ['true']

/**
 * A page goes on behind the last entry of the one before, not at its day: a day can have hundreds of entries, and new
 * ones come while somebody scrolls.
 */
export function isOnPage(behind: TimelineCursor | null, toPast: boolean, count: number): Condition {
  const [order, beyond] = toPast ? (['DESC', '<'] as const) : (['ASC', '>'] as const)
  const rest = `ORDER BY date ${order}, time ${order}, id ${order} LIMIT ${count}`
  if (!behind) {
    const [isListed, ...values] = isOnTimeline(toPast)
    return [`${isListed} ${rest}`, ...values]
  }
  const { date, time, id } = behind
  // The first half is there for the index of the days.
  return [`date ${beyond}= ? AND (date, time, id) ${beyond} (?, ?, ?) ${rest}`, date, date, time, id]
}
