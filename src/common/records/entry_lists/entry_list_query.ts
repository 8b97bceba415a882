import type { Diary } from '#common/records/entries/diary.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Values that determine an entry's position in the timeline, the list of all entries by time. */
export type TimelineCursor = Pick<Diary, 'date' | 'time' | 'id'>

/** Number of entries that the timeline loads at a time. */
export const timelinePageSize = 50

/** Says which entries a list on the home page shows. */
export type EntryListQuery =
  | { readonly of: 'day' | 'month and day'; readonly day: CalendarDay }
  /**
   * The timeline of all entries, which is loaded in parts. `after` is the last entry of the part before, or null for the first
   * part.
   */
  | {
      readonly of: 'timeline'
      readonly newestFirst: boolean
      readonly after: TimelineCursor | null
      readonly count: number
    }
  | { readonly of: 'this day'; readonly withThisYear: boolean }
  | { readonly of: 'capsules' | 'commented' | 'starred' | 'untagged' }
  | { readonly of: 'tag'; readonly id: string }
  /** A list of the entries with the given ids. Deleted entries are left out. */
  | { readonly of: 'these'; readonly ids: readonly string[] }
