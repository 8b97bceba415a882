import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'

/** Names of the colours that each theme sets. `tokens.css` derives all other colours from them. */
export const themeColorNames = [
  'primary',
  'onPrimary',
  'primaryContainer',
  'onPrimaryContainer',
  'background',
  'onBackground',
  'surface',
  'onSurface',
  'card',
  'onCard',
  'tag',
  'onTag',
  'location',
  'onLocation',
  'weather',
  'onWeather',
] as const

/** The colours of a theme, ready to be used: text is readable on its background. */
export interface ThemeData extends Pick<ThemeColor, 'darkMode' | (typeof themeColorNames)[number]> {
  /** Whether this is a custom theme. Other themes are generated from one colour. */
  readonly isCustom: boolean
}
