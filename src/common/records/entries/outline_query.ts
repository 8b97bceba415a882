import type { DayMs } from '#common/time/day_ms.ts'
import type { Diary } from './diary.ts'

/** An entry of the timeline, as far as its place there goes. */
export type TimelineCursor = Pick<Diary, 'date' | 'time' | 'id'>

/** How many entries a page of the timeline has. */
export const timelinePageSize = 50

/** What the lists of the home page are made of. */
export type OutlineQuery =
  | { readonly of: 'day' | 'month and day'; readonly day: DayMs }
  /** Comes in pages, the next one from behind the last entry of the one before. */
  | {
      readonly of: 'timeline'
      readonly toPast: boolean
      readonly behind: TimelineCursor | null
      readonly count: number
    }
  | { readonly of: 'this day'; readonly withThisYear: boolean }
  | { readonly of: 'capsules' | 'commented' | 'starred' | 'untagged' }
  | { readonly of: 'tag'; readonly id: string }
  /** These, as far as they live. */
  | { readonly of: 'these'; readonly ids: readonly string[] }
