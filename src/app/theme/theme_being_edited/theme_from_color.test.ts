/*
 * Checks which colours `themeFromColor` derives from one colour at levels 1 and 2, and which
 * fields of the edited theme survive.
 */
import { expect, test } from 'vitest'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { VomoThemes } from '#core/db/seed/built_in_themes.ts'
import { themeFromColor } from './theme_from_color.ts'

/**
 * The position and the font differ from the expected 0 and null, so the test notices if they are
 * carried over.
 */
const edited: ThemeColor = {
  ...(VomoThemes.themes[0] as ThemeColor),
  name: 'Mine',
  themeId: 'mine',
  position: 7,
  fontConfig: { fontName: '', fontStyle: '', eventFontSize: 20, lineHeight: 15, paragraphHeight: 6 },
}

test.each([
  [1, 0xffffffff, 0xffffffff],
  [2, 0xffffefe5, 0xfff4d8c8],
] as const)('creates a theme from one colour at level %i', (level, page, paper) => {
  // Text gets a darker tone than the given 0xffff5e03. Tags and weather swap the roles, with white
  // text on this tone.
  const [ink, white] = [0xffb34000, 0xffffffff]
  expect(themeFromColor(edited, 0xffff5e03, level)).toMatchObject({
    name: 'Mine',
    themeId: 'mine',
    position: 0,
    fontConfig: null,
    homeBg: null,
    primary: ink,
    onPrimary: white,
    background: page,
    onBackground: ink,
    surface: paper,
    onSurface: ink,
    card: paper,
    onCard: ink,
    tag: ink,
    onTag: white,
    weather: ink,
    onWeather: white,
    float: 0,
  })
})
