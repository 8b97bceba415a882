import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Selects the days for a calendar that is shared as an image. `first` and `last` are included. */
export interface SharedCalendarQuery {
  readonly first: CalendarDay
  readonly last: CalendarDay
  /** Only entries with one of these tags, or with a child of one, count. An empty list matches every entry. */
  readonly tagIds: readonly string[]
  /** Whether a day's mood and image are taken from its newest entries first, or else from its oldest. */
  readonly newestFirst: boolean
}
