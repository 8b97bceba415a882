/** Totals in the statistics, such as the numbers of entries, words and images. */
export interface StatisticalBasic {
  /** Number of days with at least one entry. */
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
