import type { Instant } from './instant.ts'
import { toWallClock } from './wall_clock.ts'

/** Returns the date of an instant in a form such as "2024_3_5", for the start of a file name. */
export function fileNameDate(time: Instant): string {
  const day = toWallClock(time)
  return [day.getUTCFullYear(), day.getUTCMonth() + 1, day.getUTCDate()].join('_')
}
