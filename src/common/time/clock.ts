import type { Instant } from './instant.ts'

let offset = 0

/**
 * Returns the app's current time in ms since 1970. All code reads the time here, so that the app can be started with another
 * time than the computer's.
 */
export function now(): Instant {
  return Math.floor(Date.now() + offset) as Instant
}

/**
 * Returns the computer's own time in ms since 1970, which `startClockAt` doesn't change. Use it only for comparisons with other
 * programs.
 */
export const systemTime = (): number => Date.now()

/**
 * Returns how many ms the app's clock is ahead of the computer's. The core sends this value to the page, so that both have the
 * same time.
 */
export function clockOffset(): number {
  return offset
}

export function setClockOffset(milliseconds: number): void {
  offset = milliseconds
}

/** Sets the app's clock to a time in ISO format. From there the clock runs on. */
export function startClockAt(instant: string): void {
  const start = Date.parse(instant)
  if (Number.isNaN(start)) throw new Error(`Not an ISO instant: ${instant}`)
  offset = start - Date.now()
}
