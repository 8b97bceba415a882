/*
 * Starts from the values of `newCustomTheme()`, puts a fixed name, id and colours over them, and
 * exports the result as the JSON text of an enabled theme setting.
 */
import { newCustomTheme } from '#app/theme/theme_being_edited/new_custom_theme.ts'
import { CustomThemeConfig } from '#common/records/themes/chosen_themes.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'

/** A custom theme for the sample diary, as a user could have made it. */
const theme: ThemeColor = {
  ...newCustomTheme(),
  name: 'Broad beans',
  themeId: 'broad_beans',
  primary: 0xff4b7d67,
  onPrimary: 0xffffffff,
  background: 0xfff7f3e8,
  onBackground: 0xff26362f,
  surface: 0xffffffff,
  onSurface: 0xff2d3a34,
  card: 0xffe7efd9,
  onCard: 0xff345747,
  tag: 0xffd8efe7,
  onTag: 0xff2e5c4d,
  location: 0xffc7d2c4,
  onLocation: 0xff26362f,
  weather: 0xffd7e2dd,
  onWeather: 0xff3f6d59,
}

const text = ThemeColor.toJsonText(theme)

/**
 * The theme goes in as JSON text within JSON text. `name` takes the `themeId`, not the name 'Broad
 * beans'.
 */
export const sampleCustomTheme = CustomThemeConfig.toJsonText(
  CustomThemeConfig.of({ enable: true, name: theme.themeId, theme: text }),
)
