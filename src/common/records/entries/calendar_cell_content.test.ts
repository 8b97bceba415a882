/*
 * Checks which content a calendar cell gets for each style and at which counts the heat map
 * changes its level. Both tests start from the same plain day and override only the values that
 * matter.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { calendarCellContent, heatMapLevel } from './calendar_cell_content.ts'
import type { DiaryCount } from './day_summary.ts'

/**
 * The default day has one entry but no words, image or mood, and an empty string counts as no
 * image or mood.
 */
const day = (values: Partial<DiaryCount>): DiaryCount => ({
  date: CalendarDay.of(2026, 10, 24),
  count: 1,
  image: '',
  emoji: '',
  wordCount: 0,
  ...values,
})

test('shows the picture or the mood of a day as the calendar style says', () => {
  const both = day({ image: 'a.jpg', emoji: '🌱' })
  expect(calendarCellContent(both, 'imageOrMood')).toEqual({ image: 'a.jpg' })
  expect(calendarCellContent(both, 'moodOrImage')).toEqual({ mood: '🌱' })
  // A style that shows only images doesn't fall back to the mood, unlike `imageOrMood` below.
  expect(calendarCellContent(day({ emoji: '🌱' }), 'image')).toBeNull()
  expect(calendarCellContent(day({ emoji: '🌱' }), 'imageOrMood')).toEqual({ mood: '🌱' })
  expect(calendarCellContent(undefined, 'imageOrMood')).toBeNull()
  expect(calendarCellContent(both, 'heatmapWordCount')).toBeNull()
})

test('colours the heat map in steps by words or entries', () => {
  const words = [0, 1, 100, 101, 500, 501].map((wordCount) =>
    heatMapLevel(day({ wordCount }), 'heatmapWordCount'),
  )
  // The level is the number of thresholds reached among 1, 101 and 501: 100 words reach one, 101
  // reach two.
  expect(words).toEqual([0, 1, 1, 2, 2, 3])
  const entries = [1, 2, 3, 4].map((count) => heatMapLevel(day({ count }), 'heatmapDiaryCount'))
  expect(entries).toEqual([1, 2, 2, 3])
  // A day without a summary has level 0 in a heat map, while a style that isn't one gives null.
  expect([heatMapLevel(undefined, 'heatmapDiaryCount'), heatMapLevel(day({}), 'image')]).toEqual([0, null])
})
