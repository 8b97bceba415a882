import { clamp } from '#common/numbers/clamp.ts'

/** The movement of a wheel that was released. Positions are in rows, times in ms. */
export interface Deceleration {
  readonly to: number
  readonly duration: number
  readonly at: (elapsed: number) => number
}

interface Movement {
  readonly from: number
  readonly to: number
  /** Speed at the start, in rows per ms. */
  readonly speed?: number
}

/** The longest duration of a movement, and the part of it for which the initial speed alone would carry the wheel. */
const maxDuration = 1000
const carriedShare = 1 / 3

/** Returns the position at which a wheel that is released at this speed comes to rest. */
export function projectedRest(from: number, speed: number): number {
  return from + speed * maxDuration * carriedShare
}

/** Returns a movement that starts at the given speed and slows down smoothly until it stops at `to`. */
export function decelerate({ from, to, speed = 0 }: Movement): Deceleration {
  const distance = to - from
  const movesTowardsTarget = speed * distance > 0
  const usualDuration = Math.min(maxDuration, 300 + 70 * Math.abs(distance))
  // With a longer duration the wheel would overshoot its row and turn back.
  const duration = movesTowardsTarget
    ? Math.min(usualDuration, distance / (speed * carriedShare))
    : usualDuration
  const carriedDistance = movesTowardsTarget ? speed * duration : 0
  return {
    to,
    duration,
    at(elapsed) {
      const progress = clamp(elapsed / duration, 0, 1)
      const remaining = 1 - progress
      return (
        to -
        distance * remaining * remaining * (1 + 2 * progress) +
        carriedDistance * progress * remaining * remaining
      )
    },
  }
}
