import type { Millis } from './millis.ts'

/**
 * What calendar and clock on the person's wall show at an instant, as a date that holds it in its UTC fields.
 * Day keys, ISO texts and `Intl` read it there, and none of them has to know the time zone, which can change.
 */
export function wallClock(instant: Millis): Date {
  const local = new Date(instant)
  const wall = new Date(0)
  // `Date.UTC` would take the year 24 for 1924.
  wall.setUTCFullYear(local.getFullYear(), local.getMonth(), local.getDate())
  wall.setUTCHours(local.getHours(), local.getMinutes(), local.getSeconds(), local.getMilliseconds())
  return wall
}

/** 2024-01-02 03:04:05.678 */
export const wallTime = (time: Millis) => wallClock(time).toISOString().replace('T', ' ').slice(0, -1)
