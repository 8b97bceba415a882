import type { Millis } from './millis.ts'
import { wallClock } from './wall_clock.ts'

/** 2024_3_5, with which the names of files begin. */
export function dayStamp(time: Millis): string {
  const day = wallClock(time)
  return [day.getUTCFullYear(), day.getUTCMonth() + 1, day.getUTCDate()].join('_')
}
