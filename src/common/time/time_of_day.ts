/** A time of day, without a date. */
export interface TimeOfDay {
  readonly hour: number
  readonly minute: number
}
