import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryPieceDao } from './diary_piece_dao_api.ts'
import { firstDiaryDay } from './first_diary_day.ts'
import { queryDiaries } from './query_diaries.ts'

const yearOf = (day: DayMs) => new Date(day).getUTCFullYear()

/** The entries of one month and day in other years. */
export function createSameDayLists(db: TableStore) {
  /** 29 February finds itself only. */
  const entriesLike = (day: DayMs, beforeYear: number) =>
    queryDiaries(
      db,
      `WHERE deleted = 0 AND date < ? AND date IN (
        SELECT DISTINCT date FROM vomo_diary_piece WHERE strftime('%m-%d', date / 1000, 'unixepoch') = ?)`,
      DayMs.of(beforeYear, 1, 1),
      new Date(day).toISOString().slice(5, 10),
    )

  return {
    getThisDayThatYear: (date) => entriesLike(date, yearOf(date)),

    getThatYearThisDay(withThisYear = false) {
      const today = TimeHelper.getUtcDate()
      const year = yearOf(today)
      const first = firstDiaryDay(db)
      // A diary of this year only has nothing to look back on, not even today.
      if (first === null || yearOf(first) === year) return []
      return entriesLike(today, withThisYear ? year + 1 : year)
    },

    getDiariesByMonthDay(month, day) {
      const year = yearOf(TimeHelper.getUtcDate())
      return entriesLike(DayMs.of(year, month, day), year + 10)
    },
  } satisfies Partial<DiaryPieceDao>
}
