import type { ThemeColor } from '#common/records/themes/theme_color.ts'

/** The colours that a theme sets itself. `tokens.css` derives all others from them. */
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

/** The colours with which the diary is drawn. Text is readable on its background. */
export interface ThemeData extends Pick<ThemeColor, 'darkMode' | (typeof themeColorNames)[number]> {
  /** Whether this is a custom theme. Otherwise it was generated from one colour. */
  readonly isCustom: boolean
}
