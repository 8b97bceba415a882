/*
 * Checks that colours are read from text, written as text and changed in single HSL components or
 * opacity. Most results are compared as hex texts with the alpha first, which also shows whether a
 * change has kept the alpha.
 */
import { expect, test } from 'vitest'
import { ColorExt } from './color_ext.ts'
import { StringColorExtension } from './string_color_extension.ts'

const { toColor } = StringColorExtension
const { toHexString } = ColorExt

test('parses colours with and without alpha, and rejects other texts', () => {
  expect(toColor('#ffaabbcc')).toBe(0xffaabbcc)
  expect(toColor('FFAABBCC')).toBe(0xffaabbcc)
  expect(toColor('#aabbcc')).toBe(0xffaabbcc)
  // `parseInt` alone would read `12zz` as 0x12, and `-12345` has six characters like a valid
  // colour, so neither a parsed number nor the length is enough.
  for (const text of ['12zz', '', '#', '-12345']) expect(() => toColor(text), text).toThrow()
})

test('writes the alpha first in stored colours, and last in CSS', () => {
  expect([toHexString(0xffff0000), toHexString(10)]).toEqual(['#ffff0000', '#0000000a'])
  expect([ColorExt.toCss(0x1a102030), ColorExt.toCss(10)]).toEqual(['#1020301a', '#00000a00'])
})

test('changes only the alpha channel for a new opacity', () => {
  // 0.1 * 255 is 25.5, which is rounded to 26, or 1a in hex.
  expect(toHexString(ColorExt.withOpacity(0x80ff0102, 0.1))).toBe('#1aff0102')
})

test.each([
  ['lightness and saturation', ColorExt.withSL(0x80bf4040, 0.25, 1), '#80800000'],
  ['the lightness of a grey', ColorExt.withLightness(0xff404040, 0.8), '#ffcccccc'],
  ['the saturation', ColorExt.withSaturation(0xff40bf40), '#ff13ec13'],
  ['the saturation to a given value', ColorExt.withSaturation(0xff4040bf, 0), '#ff808080'],
  ['hue 200 to 165', ColorExt.toNearColor(0xff00aaff), '#ff00ffbf'],
  ['hue 10 to 335', ColorExt.toNearColor(0xffff2b00), '#ffff006a'],
])('changes %s', (_, colour, expected) => {
  expect(toHexString(colour)).toBe(expected)
})

test('returns the same colour for its own lightness', () => {
  for (let rgb = 0; rgb <= 0xffffff; rgb += 997) {
    const channels = [rgb >> 16, (rgb >> 8) & 0xff, rgb & 0xff]
    // Lightness is the mean of the largest and smallest channel, divided by 255, hence 510.
    const lightness = (Math.max(...channels) + Math.min(...channels)) / 510
    if (ColorExt.withLightness(rgb, lightness) !== rgb) expect.fail(toHexString(rgb))
  }
})
