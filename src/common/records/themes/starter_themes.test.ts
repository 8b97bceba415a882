/*
 * Pins down colours that the starter themes mix from their palettes.
 */
import { expect, test } from 'vitest'
import { ColorExt } from '#common/colour/color_ext.ts'
import { starterThemes } from './starter_themes.ts'

test('rounds mixed palette colours as other devices do', () => {
  const weather = starterThemes().map(({ theme }) => ColorExt.toHexString(theme.weather))
  expect(weather).toEqual(['#ffd7e2de', '#ff43495a', '#ffeed9d0', '#ffd2d2d2', '#ffd5e0e6'])
  // The shift leaves the alpha byte, unsigned: 0.64 × 255 = 163.2, kept as 163.
  expect(starterThemes().map(({ theme }) => theme.caption >>> 24)).toEqual([163, 163, 163, 163, 163])
})
