import type { Diary } from '#common/records/entries/diary.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** The values that determine an entry's position in the timeline. */
export type TimelineCursor = Pick<Diary, 'date' | 'time' | 'id'>

/** Number of entries in one page of the timeline. */
export const timelinePageSize = 50

/** Selects the entries for a list of the home page. */
export type OutlineQuery =
  | { readonly of: 'day' | 'month and day'; readonly day: CalendarDay }
  /** The timeline, which is loaded page by page. `after` is the last entry of the page before. */
  | {
      readonly of: 'timeline'
      readonly newestFirst: boolean
      readonly after: TimelineCursor | null
      readonly count: number
    }
  | { readonly of: 'this day'; readonly withThisYear: boolean }
  | { readonly of: 'capsules' | 'commented' | 'starred' | 'untagged' }
  | { readonly of: 'tag'; readonly id: string }
  /** The entries with these ids, except deleted ones. */
  | { readonly of: 'these'; readonly ids: readonly string[] }
