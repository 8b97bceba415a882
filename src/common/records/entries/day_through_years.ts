import { groupBy } from '#common/collections/group.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { DiaryOutline } from './diary_outline.ts'

/** One day among those of several years that are shown together. */
export interface DayOfYears {
  readonly date: DayMs
  readonly diaries: readonly DiaryOutline[]
}

/** The entries by day, one after another on the same way through time as the days. */
export function byDay(diaries: readonly DiaryOutline[], newestFirst: boolean): readonly DayOfYears[] {
  const way = newestFirst ? -1 : 1
  return [...groupBy(diaries, ({ date }) => date)]
    .map(([date, ofDay]) => ({ date, diaries: ofDay.sort((a, b) => way * (a.time - b.time)) }))
    .sort((a, b) => way * (a.date - b.date))
}

/** A day in each of these years, with the entries among the given ones, or with none. */
export function throughTheYears(
  day: DayMs,
  { first, last }: { readonly first: number; readonly last: number },
  diaries: readonly DiaryOutline[],
  newestFirst: boolean,
): readonly DayOfYears[] {
  const date = new Date(day)
  const isOfTheseYears = ({ date }: DiaryOutline) =>
    date >= DayMs.of(first, 1, 1) && date < DayMs.of(last + 1, 1, 1)
  const written = byDay(diaries.filter(isOfTheseYears), newestFirst)
  const known = new Set(written.map(({ date }) => date))
  const empty: DayOfYears[] = []
  for (let year = first; year <= last; year++) {
    // A year without a 29 February shows the day after its 28th.
    const ofYear = DayMs.of(year, date.getUTCMonth() + 1, date.getUTCDate())
    if (!known.has(ofYear)) empty.push({ date: ofYear, diaries: [] })
  }
  return [...written, ...empty].sort((a, b) => (newestFirst ? b.date - a.date : a.date - b.date))
}
