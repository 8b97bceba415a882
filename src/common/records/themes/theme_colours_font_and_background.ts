/*
 * Defines the record of a colour theme and its conversion to a row of the theme table. The row
 * holds the complete theme as JSON, with a few values repeated beside it.
 */
import { argb, boolean, integer, nested, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { DiaryThemeData } from '#common/tables/theme_table.ts'
import { now } from '#common/time/clock.ts'
import { HomeBackgroundConfig } from './home_background_config.ts'
import { ThemeFontInfo } from './theme_font_settings.ts'

/**
 * The colours have no defaults, so whoever builds a theme supplies each of them.
 */
const fields = record('ThemeColor', {
  name: text(),
  darkMode: boolean().default(false),
  primary: argb(),
  onPrimary: argb(),
  primaryContainer: argb(),
  onPrimaryContainer: argb(),
  background: argb(),
  onBackground: argb(),
  surface: argb(),
  onSurface: argb(),
  caption: argb(),
  card: argb(),
  onCard: argb(),
  tag: argb(),
  onTag: argb(),
  location: argb(),
  onLocation: argb(),
  weather: argb(),
  onWeather: argb(),
  calvorinContainer: argb(),
  calvorin: argb(),
  float: argb(),
  onFloat: argb(),
  firstButton: argb(),
  onFirstButton: argb(),
  secondButton: argb(),
  onSecondButton: argb(),
  chip: argb(),
  onChip: argb(),
  editText: argb(),
  onEditText: argb(),
  themeId: text().default(''),
  position: integer().default(0),
  homeBg: nested(HomeBackgroundConfig).nullable(),
  fontConfig: nested(ThemeFontInfo).nullable(),
})

export type ThemeColor = ReturnType<typeof fields.of>

/**
 * A colour theme of the app. The colours are 32-bit ARGB numbers. Most form a pair of a background and the text on it, such as
 * `card` and `onCard`.
 */
export const ThemeColor = {
  ...fields,

  // Id, position and dark mode are taken from the same theme as the JSON, so both agree. The row
  // always counts as not deleted.
  toData(theme: ThemeColor): DiaryThemeData {
    // Read once, so that both times in the row are equal. An earlier creation time isn't carried
    // over.
    const time = now()
    return {
      id: theme.themeId,
      theme: fields.toJsonText(theme),
      position: theme.position,
      dark: theme.darkMode,
      deleted: false,
      createTime: time,
      updateTime: time,
    }
  },
}
