import type { DayMs } from '#common/time/day_ms.ts'
import type { StatisticalBasic } from './statistical_basic.ts'
import type { StatisticalCountItem } from './statistical_count_item.ts'

/** A month or a year of the diary in numbers. */
export interface PeriodStatistics {
  readonly basic: StatisticalBasic
  /** The words of each day that has some, without those of the comments. */
  readonly words: readonly { readonly date: DayMs; readonly count: number }[]
  /** What was chosen most often, the most frequent first. A tag counts without those below it. */
  readonly moods: readonly StatisticalCountItem[]
  readonly locations: readonly StatisticalCountItem[]
  readonly tags: readonly StatisticalCountItem[]
}
