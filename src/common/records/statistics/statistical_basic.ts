/** The diary in numbers, as the statistics show it. */
export interface StatisticalBasic {
  /** Days with at least one entry. */
  readonly dayCount: number
  readonly diaryCount: number
  /** With the words of the comments. */
  readonly wordCount: number
  readonly tagCount: number
  readonly imageCount: number
  readonly moodCount: number
  readonly locationCount: number
  readonly commentCount: number
  readonly starredCount: number
}
