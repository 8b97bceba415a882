/** A time on the clock, of whatever day. */
export interface TimeOfDay {
  readonly hour: number
  readonly minute: number
}
