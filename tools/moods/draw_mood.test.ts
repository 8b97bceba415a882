/*
 * Draws a picture for every path in both mood collections and expects exactly 80 distinct SVG
 * strings.
 */
import { expect, test } from 'vitest'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import { drawMood } from './draw_mood.ts'

test('every mood of an entry has a picture of its own', () => {
  const paths = [...Object.values(VomoEmoji), ...Object.values(VomoMapleEmoji)]
  expect(new Set(paths.map(drawMood)).size).toBe(80)
})
