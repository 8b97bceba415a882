/*
 * Checks the path of a released wheel with random and fixed input, choosing targets by rounding
 * the projected rest to a whole row.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { decelerate, projectedRest } from './deceleration.ts'

const speeds = fc.double({ min: -0.2, max: 0.2, noNaN: true })
const positions = fc.double({ min: -500, max: 500, noNaN: true })

test('a released wheel never turns back and stops exactly on a row, whatever its speed', () => {
  fc.assert(
    fc.property(positions, speeds, (from, speed) => {
      // Rounding can put the target behind the start: 0.3 at speed 0.0003 projects to 0.4, so the
      // wheel goes to row 0.
      const to = Math.round(projectedRest(from, speed))
      const { at, duration } = decelerate({ from, to, speed })
      expect(at(0)).toBeCloseTo(from)
      expect(at(duration)).toBeCloseTo(to, 9)
      expect(at(duration + 100)).toBeCloseTo(to, 9)
      expect(duration).toBeLessThanOrEqual(1000)
      const direction = Math.sign(to - from)
      let lastPosition = from
      for (let step = 1; step <= 50; step++) {
        const position = at((duration * step) / 50)
        // Multiplying by the direction makes progress positive both ways; the tolerance absorbs
        // rounding errors.
        expect((position - lastPosition) * direction).toBeGreaterThanOrEqual(-1e-9)
        lastPosition = position
      }
    }),
  )
})

test('a released wheel starts at the speed of the finger', () => {
  // Projects to about 16.97, so the target is row 17.
  const speed = 0.05
  const { at } = decelerate({ from: 0.3, to: Math.round(projectedRest(0.3, speed)), speed })
  expect((at(1) - at(0)) / speed).toBeCloseTo(1, 1)
})
