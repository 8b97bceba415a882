import type { DayMs } from '#common/time/day_ms.ts'

/** Selects days, including `first` and `last`, and the entries that represent them. */
export interface SharedDays {
  readonly first: DayMs
  readonly last: DayMs
  /** Only entries with one of these tags, or with a child of one, count. An empty list matches every entry. */
  readonly tagIds: readonly string[]
  /** Whether the newest or the oldest entry of a day provides its mood and image. */
  readonly newestFirst: boolean
}
