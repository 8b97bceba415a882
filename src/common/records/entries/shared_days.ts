import type { DayMs } from '#common/time/day_ms.ts'

/** From one day to another, both among them. */
export interface SharedDays {
  readonly first: DayMs
  readonly last: DayMs
  /** Only entries with one of these, or of the tags below them; none sets no condition. */
  readonly tagIds: readonly string[]
  /** Which of its entries gives a day its mood and its picture. */
  readonly newestFirst: boolean
}
