/** Number of images and entries from today's date in earlier years. */
export interface ThatDayInfo {
  readonly imgCount: number
  readonly diaryCount: number
}
