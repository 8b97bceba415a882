import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Summary of one day's entries for the calendar, the heat map and the statistics. */
export interface DiaryCount {
  readonly date: CalendarDay
  /** Number of entries on this day. */
  readonly count: number
  /** Path of the image that stands for the day in calendars, or an empty string. */
  readonly image: string
  /** Mood that stands for the day in calendars, or an empty string. */
  readonly emoji: string
  readonly wordCount: number
}
