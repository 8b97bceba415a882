import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Data of one day for the calendar, the heat map and the statistics. */
export interface DiaryCount {
  readonly date: CalendarDay
  /** Number of entries. */
  readonly count: number
  /** Path of the image that represents the day, or an empty string. */
  readonly image: string
  /** Mood that represents the day, or an empty string. */
  readonly emoji: string
  readonly wordCount: number
}
