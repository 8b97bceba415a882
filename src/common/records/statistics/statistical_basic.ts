/** Totals for the statistics. */
export interface StatisticalBasic {
  /** Days with at least one entry. */
  readonly dayCount: number
  readonly diaryCount: number
  /** Number of words, including those of comments. */
  readonly wordCount: number
  readonly tagCount: number
  readonly imageCount: number
  readonly moodCount: number
  readonly locationCount: number
  readonly commentCount: number
  readonly starredCount: number
}
