import type { ThemeColor } from '#common/records/themes/theme_color.ts'

/** The places whose colour a theme chooses itself. `tokens.css` says how all the others follow. */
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

/** What the diary is drawn with: opaque colours, and every ink can be read on its paper. */
export interface ThemeData extends Pick<ThemeColor, 'darkMode' | (typeof themeColorNames)[number]> {
  /** Whether somebody made this theme, and not only chose the colour from which it grows. */
  readonly isCustom: boolean
}
