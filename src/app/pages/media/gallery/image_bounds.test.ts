import { expect, test } from 'vitest'
import { imageBoundsInBox } from './image_bounds.ts'

const box = { x: 10, y: 100, width: 120, height: 120 }

test.each([
  // With object-fit `cover`, a photo fills the whole square and its edges are cut off, depending on its shape and position.
  ['cover', 2, '50% 50%', { x: -50, y: 100, w: 240, innerRect: { x: -60, y: 0, w: 120, h: 120 } }],
  ['cover', 2, '0% 50%', { x: 10, y: 100, w: 240, innerRect: { x: 0, y: 0, w: 120, h: 120 } }],
  ['cover', 0.5, '50% 100%', { x: 10, y: -20, w: 120, innerRect: { x: 0, y: -120, w: 120, h: 120 } }],
  // With object-fit `contain`, the whole photo is visible and leaves empty space beside it.
  ['contain', 2, '0% 50%', { x: 10, y: 130, w: 120, innerRect: { x: 0, y: 0, w: 120, h: 60 } }],
  ['contain', 0.5, '0% 50%', { x: 10, y: 100, w: 60, innerRect: { x: 0, y: 0, w: 60, h: 120 } }],
])(
  'returns the bounds of a photo with object-fit %s, ratio %d and object-position %s',
  (fit, ratio, position, bounds) => {
    expect(imageBoundsInBox(box, ratio, fit, position)).toEqual(bounds)
  },
)
