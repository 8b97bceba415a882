import { clamp } from '#common/numbers/clamp.ts'

/** The movement of a picker's wheel after the user has released it. Positions are in rows, times in ms. */
export interface Deceleration {
  readonly to: number
  readonly duration: number
  readonly at: (elapsed: number) => number
}

interface Movement {
  readonly from: number
  readonly to: number
  /** Speed of the wheel at the start, in rows per ms. */
  readonly speed?: number
}

/**
 * Longest time in ms that a released wheel turns, and the part of this time for which it would turn on at its initial speed.
 */
const maxDuration = 1000
const carriedShare = 1 / 3

/** Returns the position in rows at which a wheel comes to rest that is released at this speed. */
export function projectedRest(from: number, speed: number): number {
  return from + speed * maxDuration * carriedShare
}

/** Returns the movement of a wheel that starts at the given speed and slows down smoothly until it stops at `to`. */
export function decelerate({ from, to, speed = 0 }: Movement): Deceleration {
  const distance = to - from
  const movesTowardsTarget = speed * distance > 0
  const usualDuration = Math.min(maxDuration, 300 + 70 * Math.abs(distance))
  // With a longer duration the wheel would turn beyond its target row and back.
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
