import type { DayMs } from '#common/time/day_ms.ts'

/** What the calendar, the heat map and the statistics show of one day. */
export interface DiaryCount {
  readonly date: DayMs
  /** How many entries the day has. */
  readonly count: number
  /** The path of the picture that stands for the day, or the empty text. */
  readonly image: string
  /** The mood that stands for the day, or the empty text. */
  readonly emoji: string
  readonly wordCount: number
}
