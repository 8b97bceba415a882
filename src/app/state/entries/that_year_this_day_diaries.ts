import { group } from '#common/collections/group.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { ThatYearThisDayDiary } from '#common/records/entries/that_year_this_day_diary.ts'

/** The entries by day, one after another on the same way through time as the days. */
export function thatYearThisDayDiaries(
  diaries: readonly Diary[],
  newestFirst: boolean,
): ThatYearThisDayDiary[] {
  const direction = newestFirst ? -1 : 1
  const days = group(diaries, ({ date }) => date)
  return [...days]
    .map(([date, ofDay]) => ({ date, diaries: ofDay.sort((a, b) => direction * (a.time - b.time)) }))
    .sort((a, b) => direction * (a.date - b.date))
}
