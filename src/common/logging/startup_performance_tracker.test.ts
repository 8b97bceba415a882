/*
 * Drives StartupPerformanceTracker with a clock set by hand and checks the printed lines and the
 * recorded durations.
 */
import { expect, test } from 'vitest'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { StartupPerformanceTracker } from './startup_performance_tracker.ts'

test('prints one summary of the startup at the first frame', () => {
  // The summary's headings come from the app's texts, so the language must be fixed.
  setCurrentLanguage('en')
  const lines: string[] = []
  let time = 500
  const timeline = { now: () => time, mark: () => {}, measure: () => {} }
  const tracker = new StartupPerformanceTracker((line) => lines.push(line), timeline)

  // Dropped, because there is no start time before init.
  tracker.checkpoint('too_early')
  tracker.init()
  // 512.9 - 500 = 12.9, which is cut to 12 and not rounded to 13.
  time = 512.9
  tracker.checkpoint('locator_setup_complete')
  time = 1500
  // Forgets the lines printed so far, so that the comparison below covers the first frame only.
  lines.length = 0
  tracker.markFirstFrameRendered()
  // A second first frame would count 1500 ms; it must neither replace the 1000 nor print again.
  time = 2000
  tracker.markFirstFrameRendered()

  const rule = '='.repeat(60)
  expect(lines).toEqual([
    '🚀 [Startup] first_frame_rendered: 1000ms',
    `\n${rule}`,
    '📊 The start in short',
    rule,
    '  locator_setup_complete             :    12ms',
    '  first_frame_rendered               :  1000ms',
    rule,
    'Whole start: 1000ms',
    `${rule}\n`,
  ])
  expect(tracker.startupDuration).toBe(1000)
  expect(tracker.allCheckpoints).toEqual({
    locator_setup_complete: 12,
    first_frame_rendered: 1000,
  })
})
