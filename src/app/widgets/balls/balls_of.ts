import { clamp } from '#common/numbers/clamp.ts'
import type { BallDisplayMode } from '#common/records/preferences/ball_config.ts'

/** Up to so many balls, half the room is as wide as so many are. */
const sizes = [
  [15, 5],
  [20, 6],
  [30, 7],
  [40, 9],
  [Number.POSITIVE_INFINITY, 10],
] as const

/**
 * A ball for each mood, or one for all that are alike: its area grows with their number. `listed` has one a line, so that
 * it is the same, and the balls stay where they are, while other things of the entries change.
 */
export function ballsOf(listed: string, mode: BallDisplayMode) {
  const moods = listed ? listed.split('\n') : []
  if (mode === 'grouped') {
    const shares = sharesOf(moods)
    return { moods: [...shares.keys()], shares, radius: (width: number) => width / 10 }
  }
  const [, across] = sizes.find(([most]) => moods.length <= most) ?? sizes[0]
  return { moods, radius: (width: number) => clamp(width / 2 / across, 13, 50) }
}

function sharesOf(moods: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const mood of moods) counts.set(mood, (counts.get(mood) ?? 0) + 1)
  const most = Math.max(...counts.values())
  return new Map(Array.from(counts, ([mood, count]) => [mood, (1 + Math.sqrt(count / most)) / 2]))
}
