import { clamp } from '#common/numbers/clamp.ts'

/** The way of a wheel that turns by itself. Places are counted in rows, times in milliseconds. */
export interface Deceleration {
  readonly to: number
  readonly duration: number
  readonly at: (elapsed: number) => number
}

interface Way {
  readonly from: number
  readonly to: number
  /** The speed that it has already, in rows per millisecond. */
  readonly speed?: number
}

/** How long a wheel that is thrown runs, and which share of that time its speed alone would carry it. */
const longest = 1000
const carried = 1 / 3

/** Where a wheel that is let go at this speed would come to rest. */
export function projectedRest(from: number, speed: number): number {
  return from + speed * longest * carried
}

/** Goes on as fast as the finger went, and arrives with no speed left: nothing jerks at either end. */
export function glide({ from, to, speed = 0 }: Way): Deceleration {
  const way = to - from
  const isAhead = speed * way > 0
  const usual = Math.min(longest, 300 + 70 * Math.abs(way))
  // Any longer, and it would run past its row and come back.
  const duration = isAhead ? Math.min(usual, way / (speed * carried)) : usual
  const thrown = isAhead ? speed * duration : 0
  return {
    to,
    duration,
    at(elapsed) {
      const share = clamp(elapsed / duration, 0, 1)
      const left = 1 - share
      return to - way * left * left * (1 + 2 * share) + thrown * share * left * left
    },
  }
}
