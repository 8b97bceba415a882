import { formatPreciseDuration } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'

const width = 119

/**
 * Draws a box around the text of a log entry. If a time is given, the box shows it in a line above the text. The result ends
 * with a line break.
 */
export function drawLogBox(text: string, at?: { time: Instant; elapsed: number }): string {
  const lines = text.split(/\r?\n/).map((line) => `│ ${line}`)
  if (at)
    lines.unshift(
      `│ ${formatLocalTimestamp(at.time).slice(11)} (+${formatPreciseDuration(at.elapsed)})`,
      `├${'┄'.repeat(width)}`,
    )
  return [`┌${'─'.repeat(width)}`, ...lines, `└${'─'.repeat(width)}`, ''].join('\n')
}
