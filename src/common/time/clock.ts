import type { Instant } from './instant.ts'

let offset = 0

/** Returns the current time in ms. All code reads the time here, so that the app can be started at another time. */
export function now(): Instant {
  return Math.floor(Date.now() + offset) as Instant
}

/** Returns the computer's own time, which `startClockAt` doesn't change. Use it only for comparisons with other programs. */
export const systemTime = (): number => Date.now()

/**
 * Returns how many ms this clock is ahead of the computer's. The core sends it to the page, so that both have the same time.
 */
export function clockOffset(): number {
  return offset
}

export function setClockOffset(milliseconds: number): void {
  offset = milliseconds
}

/** Sets the clock to an ISO time, from which it runs on. */
export function startClockAt(instant: string): void {
  const start = Date.parse(instant)
  if (Number.isNaN(start)) throw new Error(`Not an ISO instant: ${instant}`)
  offset = start - Date.now()
}
