/*
 * Checks the choice between picture and mood for a day, and the steps of the heat map, with days
 * that differ from a common default only in the values under test.
 */
import { expect, test } from 'vitest'
import { DayMs } from '#common/time/day_ms.ts'
import { dayCellContent, heatLevel } from './day_cell_content.ts'
import type { DiaryCount } from './diary_count.ts'

/**
 * `values` is spread last so that it replaces the defaults.
 */
const day = (values: Partial<DiaryCount>): DiaryCount => ({
  date: DayMs.of(2026, 10, 24),
  count: 1,
  image: '',
  emoji: '',
  wordCount: 0,
  ...values,
})

test('shows the picture or the mood of a day as the calendar style says', () => {
  const both = day({ image: 'a.jpg', emoji: '🌱' })
  // With both present, the style's first word decides; the other one is used only when the first
  // is missing, as in the mood-only day below.
  expect(dayCellContent(both, 'imageOrMood')).toEqual({ image: 'a.jpg' })
  expect(dayCellContent(both, 'moodOrImage')).toEqual({ mood: '🌱' })
  expect(dayCellContent(day({ emoji: '🌱' }), 'image')).toBeNull()
  expect(dayCellContent(day({ emoji: '🌱' }), 'imageOrMood')).toEqual({ mood: '🌱' })
  expect(dayCellContent(undefined, 'imageOrMood')).toBeNull()
  // Heat map styles give null even for a day that has a picture and a mood.
  expect(dayCellContent(both, 'heatmapWordCount')).toBeNull()
})

test('colours the heat map in steps by words or entries', () => {
  // Each pair of neighbouring counts, such as 100 and 101, lies on both sides of a step.
  const words = [0, 1, 100, 101, 500, 501].map((wordCount) =>
    heatLevel(day({ wordCount }), 'heatmapWordCount'),
  )
  expect(words).toEqual([0, 1, 1, 2, 2, 3])
  const entries = [1, 2, 3, 4].map((count) => heatLevel(day({ count }), 'heatmapDiaryCount'))
  expect(entries).toEqual([1, 2, 2, 3])
  expect([heatLevel(undefined, 'heatmapDiaryCount'), heatLevel(day({}), 'image')]).toEqual([0, null])
})
