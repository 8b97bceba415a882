/*
 * Checks the exact layout of a log box that has a time line.
 */
import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { drawLogBox } from './draw_log_box.ts'

test('prints a log entry as a box with the local time above the text', () => {
  // The box shows local time, so the expected 09:05 needs a time zone of UTC+8.
  const time = Date.parse('2024-01-05T09:05:07.042+08:00') as Instant
  // 3,723,004 ms are 1 h, 2 min, 3 s and 4 ms. The last empty string stands for the closing line
  // break.
  expect(drawLogBox('first\nsecond', { time, elapsed: 3_723_004 }).split('\n')).toEqual([
    `┌${'─'.repeat(119)}`,
    '│ 09:05:07.042 (+1:02:03.004)',
    `├${'┄'.repeat(119)}`,
    '│ first',
    '│ second',
    `└${'─'.repeat(119)}`,
    '',
  ])
})
