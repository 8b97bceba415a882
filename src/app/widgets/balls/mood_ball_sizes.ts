import { clamp } from '#common/numbers/clamp.ts'
import type { BallDisplayMode } from '#common/records/preferences/mood_ball_settings.ts'

/** Pairs of a largest number of moods, and how many balls then fit side by side in the view. */
const ballsAcross = [
  [15, 5],
  [20, 6],
  [30, 7],
  [40, 9],
  [Number.POSITIVE_INFINITY, 10],
] as const

/**
 * Returns one ball for each mood. In the mode `grouped`, equal moods share one ball, whose size grows with their number.
 * `listed` has one mood per line. As long as this string stays equal, the balls stay in place, even if other data of the
 * entries changes.
 */
export function moodBallSizes(listed: string, mode: BallDisplayMode) {
  const moods = listed ? listed.split('\n') : []
  if (mode === 'grouped') {
    const shares = sharesOf(moods)
    return { moods: [...shares.keys()], shares, radius: (width: number) => width / 10 }
  }
  const [, across] = ballsAcross.find(([maxCount]) => moods.length <= maxCount) ?? ballsAcross[0]
  return { moods, radius: (width: number) => clamp(width / 2 / across, 13, 50) }
}

function sharesOf(moods: readonly string[]): Map<string, number> {
  const counts = new Map<string, number>()
  for (const mood of moods) counts.set(mood, (counts.get(mood) ?? 0) + 1)
  const maxCount = Math.max(...counts.values())
  return new Map(Array.from(counts, ([mood, count]) => [mood, (1 + Math.sqrt(count / maxCount)) / 2]))
}
