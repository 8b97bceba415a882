import type { Millis } from './millis.ts'

let offset = 0

/** The present instant in milliseconds. Everything reads the clock here, so that a run can start at another time. */
export function now(): Millis {
  return Math.floor(Date.now() + offset) as Millis
}

/** For what has nothing to do with the diary's own time, and is compared with other programs. */
export const machineTime = (): number => Date.now()

/** How far this clock runs ahead of the machine's; the core tells the page, so that both read the same. */
export function clockOffset(): number {
  return offset
}

export function setClockOffset(milliseconds: number): void {
  offset = milliseconds
}

/** Lets the clock start at an ISO instant and go on from there. */
export function startClockAt(instant: string): void {
  const start = Date.parse(instant)
  if (Number.isNaN(start)) throw new Error(`Not an ISO instant: ${instant}`)
  offset = start - Date.now()
}
