/*
 * Checks that colours survive the conversion to HSV and back, and when `follow` keeps a picker's
 * state.
 */
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { HsvColor } from './hsv_color.ts'

// The round trip must be exact, because `follow` compares the numbers with `===`.
test('a colour is the same after conversion to HSV and back', () => {
  const argb = fc.integer({ min: 0, max: 0xffffffff })
  fc.assert(fc.property(argb, (color) => HsvColor.toArgb(HsvColor.fromArgb(color)) === color))
})

test('converts known colours to HSV', () => {
  const cases: [argb: number, hsv: HsvColor][] = [
    [0xffff0000, { hue: 0, saturation: 1, value: 1, alpha: 1 }],
    [0xff000000, { hue: 0, saturation: 0, value: 0, alpha: 1 }],
    [0x00ffffff, { hue: 0, saturation: 0, value: 1, alpha: 0 }],
    [0xff008000, { hue: 120, saturation: 1, value: 128 / 255, alpha: 1 }],
  ]
  // Compares part by part, since the calculated fractions may differ slightly from the expected
  // ones.
  for (const [argb, hsv] of cases) {
    for (const [part, value] of Object.entries(HsvColor.fromArgb(argb)))
      expect(value).toBeCloseTo(hsv[part as keyof HsvColor])
  }
})

test('grey keeps the chosen hue until the owner passes another colour', () => {
  const grey: HsvColor = { hue: 200, saturation: 0, value: 0.5, alpha: 1 }
  // `toBe` demands the same object, so the hue 200 that grey can't express is kept.
  expect(HsvColor.follow(grey, HsvColor.toArgb(grey))).toBe(grey)
  expect(HsvColor.follow(grey, 0xff00ff00).hue).toBe(120)
})
