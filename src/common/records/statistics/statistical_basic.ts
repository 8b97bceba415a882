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

const empty: StatisticalBasic = {
  dayCount: 0,
  diaryCount: 0,
  wordCount: 0,
  tagCount: 0,
  imageCount: 0,
  moodCount: 0,
  locationCount: 0,
  commentCount: 0,
  starredCount: 0,
}

export const StatisticalBasic = {
  empty,

  toString: ({ dayCount, starredCount, ...shown }: StatisticalBasic): string =>
    `StatisticalBasic{${Object.entries(shown)
      .map(([key, count]) => `${key}: ${count}`)
      .join(', ')}}`,
}
