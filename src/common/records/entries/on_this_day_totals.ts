/** Number of images and number of entries that have today's date in an earlier year. */
export interface ThatDayInfo {
  readonly imgCount: number
  readonly diaryCount: number
}
