import { expect, test } from 'vitest'
import { covers, pixelRatio } from './view_picture.ts'

test.each([
  ['U+4E00-9FA5, U+30', '日记', true],
  ['U+4E00-9FA5, U+30', '0', true],
  ['U+4E00-9FA5, U+30', 'diary', false],
  ['U+1F1E9-1F1F5', '😎', false],
  ['', 'diary', true],
])('a font part for %s and the letters %s', (range, letters, isNeeded) => {
  expect(covers(range, letters)).toBe(isNeeded)
})

test('a picture is as sharp as a canvas allows', () => {
  expect(pixelRatio(390, 800, 2)).toBe(3)
  expect(pixelRatio(390, 800, 4)).toBe(4)
  expect(pixelRatio(390, 60_000, 3) * 60_000).toBeLessThanOrEqual(32_767)
  expect(pixelRatio(10_000, 10_000, 3) * 10_000).toBeLessThanOrEqual(16_384)
})
