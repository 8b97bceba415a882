import type { Instant } from './instant.ts'

/**
 * Converts an instant to the user's local date and time, in the UTC fields of a `Date`. `CalendarDay`, ISO texts and `Intl`
 * read them there, and needn't know the time zone, which can change.
 */
export function toWallClock(instant: Instant): Date {
  const local = new Date(instant)
  const wall = new Date(0)
  // `Date.UTC` isn't used, because it would read the year 24 as 1924.
  wall.setUTCFullYear(local.getFullYear(), local.getMonth(), local.getDate())
  wall.setUTCHours(local.getHours(), local.getMinutes(), local.getSeconds(), local.getMilliseconds())
  return wall
}

/** Returns the local date and time of an instant as text, such as "2024-01-02 03:04:05.678". */
export const formatLocalTimestamp = (time: Instant) =>
  toWallClock(time).toISOString().replace('T', ' ').slice(0, -1)
