import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { StatisticalCountItem } from './mood_place_or_tag_count.ts'
import type { StatisticalBasic } from './statistical_basic.ts'

/** Statistics of a month or a year. */
export interface PeriodStatistics {
  readonly basic: StatisticalBasic
  /** Number of words written on each day that has any. Comments don't count. */
  readonly words: readonly { readonly date: CalendarDay; readonly count: number }[]
  /** Moods that were chosen most often, the most frequent first. Places and tags are listed in the same way. */
  readonly moods: readonly StatisticalCountItem[]
  readonly locations: readonly StatisticalCountItem[]
  /** Entries with a child tag don't count for its parent. */
  readonly tags: readonly StatisticalCountItem[]
}
