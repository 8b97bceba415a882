import { groupBy } from '#common/collections/group_by.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { DiaryOutline } from './diary_outline.ts'

/** One day with its entries, in a list that shows the same date in several years. */
export interface DayWithEntries {
  readonly date: CalendarDay
  readonly diaries: readonly DiaryOutline[]
}

/** Groups entries by day. Both the days and the entries within each day are sorted, newest first or oldest first. */
export function groupEntriesByDay(
  diaries: readonly DiaryOutline[],
  newestFirst: boolean,
): readonly DayWithEntries[] {
  const direction = newestFirst ? -1 : 1
  return [...groupBy(diaries, ({ date }) => date)]
    .map(([date, ofDay]) => ({ date, diaries: ofDay.sort((a, b) => direction * (a.time - b.time)) }))
    .sort((a, b) => direction * (a.date - b.date))
}

/** Returns the same date in each year from `first` to `last`, each with its entries from the given list. */
export function sameDateInYears(
  day: CalendarDay,
  { first, last }: { readonly first: number; readonly last: number },
  diaries: readonly DiaryOutline[],
  newestFirst: boolean,
): readonly DayWithEntries[] {
  const date = new Date(day)
  const isInRange = ({ date }: DiaryOutline) =>
    date >= CalendarDay.of(first, 1, 1) && date < CalendarDay.of(last + 1, 1, 1)
  const written = groupEntriesByDay(diaries.filter(isInRange), newestFirst)
  const writtenDays = new Set(written.map(({ date }) => date))
  const empty: DayWithEntries[] = []
  for (let year = first; year <= last; year++) {
    // In a year without 29 February, `CalendarDay.of` returns 1 March instead.
    const dateInYear = CalendarDay.of(year, date.getUTCMonth() + 1, date.getUTCDate())
    if (!writtenDays.has(dateInYear)) empty.push({ date: dateInYear, diaries: [] })
  }
  return [...written, ...empty].sort((a, b) => (newestFirst ? b.date - a.date : a.date - b.date))
}
