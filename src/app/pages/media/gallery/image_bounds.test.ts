import { expect, test } from 'vitest'
import { boundsWithin } from './image_bounds.ts'

const box = { x: 10, y: 100, width: 120, height: 120 }

test.each([
  // A wide photo that fills a square is cut at its sides, in the middle or where the entry says.
  ['cover', 2, '50% 50%', { x: -50, y: 100, w: 240, innerRect: { x: -60, y: 0, w: 120, h: 120 } }],
  ['cover', 2, '0% 50%', { x: 10, y: 100, w: 240, innerRect: { x: 0, y: 0, w: 120, h: 120 } }],
  ['cover', 0.5, '50% 100%', { x: 10, y: -20, w: 120, innerRect: { x: 0, y: -120, w: 120, h: 120 } }],
  // A picture that is never cut leaves room beside it.
  ['contain', 2, '0% 50%', { x: 10, y: 130, w: 120, innerRect: { x: 0, y: 0, w: 120, h: 60 } }],
  ['contain', 0.5, '0% 50%', { x: 10, y: 100, w: 60, innerRect: { x: 0, y: 0, w: 60, h: 120 } }],
])('a photo that is drawn to %s, with ratio %d at %s', (fit, ratio, position, standing) => {
  expect(boundsWithin(box, ratio, fit, position)).toEqual(standing)
})
