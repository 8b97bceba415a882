import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { StatisticalBasic } from './statistical_basic.ts'
import type { StatisticalCountItem } from './statistical_count_item.ts'

/** Statistics of a month or a year. */
export interface PeriodStatistics {
  readonly basic: StatisticalBasic
  /** Number of words for each day that has any. Comments don't count. */
  readonly words: readonly { readonly date: CalendarDay; readonly count: number }[]
  /** The values that were chosen most often, the most frequent first. Entries with a child tag don't count for its parent. */
  readonly moods: readonly StatisticalCountItem[]
  readonly locations: readonly StatisticalCountItem[]
  readonly tags: readonly StatisticalCountItem[]
}
