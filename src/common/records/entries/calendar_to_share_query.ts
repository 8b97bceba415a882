import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Says which days and entries a calendar shows that the user shares as an image. Both `first` and `last` are included. */
export interface CalendarToShareQuery {
  readonly first: CalendarDay
  readonly last: CalendarDay
  /**
   * Ids of tags. Only entries with one of these tags, or with a child of one, count. If the list is empty, all entries count.
   */
  readonly tagIds: readonly string[]
  /** Whether a day's mood and image come from its newest entries if possible. Otherwise they come from its oldest ones. */
  readonly newestFirst: boolean
}
