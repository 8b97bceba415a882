/*
 * Checks that generated and custom themes have enough contrast between text and background, and
 * that the default colour still produces the values written in tokens.css. The themes come from
 * `ColorHelper` or `ThemeHelper`, and `unreadable` lists the colour pairs that fail, so an empty
 * list means success. The last test covers how typed colour codes are parsed.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { VomoColor } from '#app/theme/preset_seed_colors.ts'
import type { ThemeData } from '#app/theme/theme_data.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import { themeProperties } from '#app/theme/theme_properties.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { VomoThemes } from '#core/db/seed/built_in_themes.ts'
import { blendOver, contrastOf } from './contrast.ts'
import { ThemeHelper } from './theme_helper.ts'

/**
 * A custom theme whose text colours are already readable on their backgrounds, so that correcting
 * it must leave them as they are.
 */
const morning: ThemeColor = {
  ...(VomoThemes.themes[0] as ThemeColor),
  primary: 0xff4b7d67,
  onPrimary: 0xffffffff,
  background: 0xfff7f3e8,
  onBackground: 0xff26362f,
  surface: 0xffffffff,
  onSurface: 0xff2d3a34,
  card: 0xffe7efd9,
  onCard: 0xff345747,
}

test.each([
  ['light', false],
  ['dark', true],
])('generates the %s theme in tokens.css from the default colour', (brightness, isDark) => {
  const css = readFileSync(new URL('../tokens.css', import.meta.url), 'utf8')
  // Takes the text between the selector and the next closing brace. If the selector isn't found,
  // the text is empty and no property is compared.
  const rule = css.split(`[data-theme="${brightness}"] {`)[1]?.split('}')[0] ?? ''
  const drawn = new Map([...rule.matchAll(/(--[\w-]+): (#\w{6});/g)].map(([, name, value]) => [name, value]))
  const grown = themeProperties(ColorHelper.generateColor(isDark, VomoColor.orange.color))
  const shared = Object.entries(grown).filter(([name]) => drawn.has(name))
  // Without this check, the comparison below would also pass if the two sides had no property in
  // common.
  expect(shared).toContainEqual(['--primary', expect.anything()])
  // The stylesheet has six digits per colour, while the generated properties end with the opacity:
  // `#rrggbb` must match `#rrggbbff`.
  expect(shared).toEqual(shared.map(([name]) => [name, `${drawn.get(name)}ff`]))
  expect(grown['--caption-a']).toBe('68%')
})

const inks = [
  ['onPrimaryContainer', 'primaryContainer'],
  ['onBackground', 'background'],
  ['onSurface', 'surface'],
  ['onCard', 'card'],
  ['onTag', 'tag'],
  ['onLocation', 'location'],
  ['onWeather', 'weather'],
] as const satisfies (keyof ThemeData)[][]

function unreadable(theme: ThemeData): string[] {
  const found = inks.filter(([ink, paper]) => {
    // Custom themes use `onPrimary` on `primary` for this pair too, and that is only corrected to
    // the contrast of icons, which is 3.
    const least = theme.isCustom && ink === 'onPrimaryContainer' ? 3 : 4.5
    // A card may be translucent, so contrast is measured against the colour that results on top of
    // the page background.
    return contrastOf(theme[ink], blendOver(theme[paper], theme.background)) < least
  })
  const marks = contrastOf(theme.onPrimary, theme.primary) < 3 ? ['onPrimary'] : []
  return [...found.map(String), ...marks]
}

test('generates a readable theme from every colour', () => {
  for (const { name, color } of [...VomoColor.colors, { name: 'white', color: 0xffffffff }]) {
    for (const isDark of [false, true]) {
      expect(unreadable(ColorHelper.generateColor(isDark, color)), name).toEqual([])
    }
  }
})

test('makes custom themes readable, and keeps colours that already are', () => {
  for (const theme of VomoThemes.themes) {
    expect(unreadable(ThemeHelper.themeDataFromThemeColor(theme)), theme.name).toEqual([])
  }
  // Both texts start out invisible: one has exactly the colour of the background, and the other
  // has opacity 0, so it blends into the card completely.
  const white = ThemeColor.of({ ...morning, onBackground: 0xfff7f3e8, onCard: 0 })
  expect(unreadable(ThemeHelper.themeDataFromThemeColor(white))).toEqual([])
  const { onBackground, onSurface, onCard } = morning
  expect(ThemeHelper.themeDataFromThemeColor(morning)).toMatchObject({ onBackground, onSurface, onCard })
})

test('makes secondary text more opaque if the text colour is pale', () => {
  expect(themeProperties(ThemeHelper.themeDataFromThemeColor(morning))['--caption-a']).toBe('84%')
})

// Six digits get full opacity, so `ff5e03` becomes 0xffff5e03. With eight digits, the first two
// are the opacity.
test.each([
  ['#ff5e03', 0xffff5e03],
  ['80FF5E03', 0x80ff5e03],
  ['##ff5e03', 0xffff5e03],
  ['ff5e0', null],
  ['ff5e0g', null],
  ['', null],
  [null, null],
])('accepts only six or eight digits as a colour: %j', (text, color) => {
  expect(ColorHelper.stringToColor(text)).toBe(color)
})
