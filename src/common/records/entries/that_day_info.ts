/** What was written on this day in earlier years, in numbers. */
export interface ThatDayInfo {
  readonly imgCount: number
  readonly diaryCount: number
}
