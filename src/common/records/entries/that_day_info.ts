import type { DayMs } from '#common/time/day_ms.ts'

/** What was written on this day in earlier years, in numbers. */
export interface ThatDayInfo {
  readonly date: DayMs
  readonly imgCount: number
  readonly diaryCount: number
  /** The person wants to see it. */
  readonly show: boolean
}
