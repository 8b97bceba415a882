import { integer, listOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { Diary } from './diary.ts'

/** The entries of one day, where the same day of several years is shown. */
export const ThatYearThisDayDiary = record('ThatYearThisDayDiary', {
  date: integer<DayMs>(),
  diaries: listOf(Diary),
})

export type ThatYearThisDayDiary = ReturnType<typeof ThatYearThisDayDiary.of>
