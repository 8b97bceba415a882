import type { DayMs } from '../time/day_ms.ts'
import { Diary } from './diary.ts'
import { integer, listOf } from './field.ts'
import { record } from './record.ts'

/** The entries of one day, where the same day of several years is shown. */
export const ThatYearThisDayDiary = record('ThatYearThisDayDiary', {
  date: integer<DayMs>(),
  diaries: listOf(Diary),
})

export type ThatYearThisDayDiary = ReturnType<typeof ThatYearThisDayDiary.of>
