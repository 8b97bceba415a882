import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import { ColorHelper } from './color_helper.ts'
import { over, readable, toneOf, visible } from './contrast.ts'
import type { ThemeData } from './theme_data.ts'

export const ThemeHelper = {
  /** A custom theme looks the same by day and by night. */
  themeData: (isDark: boolean, seed: number, theme: ThemeColor | null): ThemeData =>
    theme ? ThemeHelper.themeDataFromThemeColor(theme) : ColorHelper.generateColor(isDark, seed),

  /** An ink that is too pale for its paper is drawn in the nearest tone that is not; the theme itself keeps it. */
  themeDataFromThemeColor(theme: ThemeColor): ThemeData {
    const background = over(theme.background, 0xffffffff)
    const surface = over(theme.surface, background)
    const card = over(theme.card, background)
    const primary = over(theme.primary, background)
    const onPrimary = visible(theme.onPrimary, primary)
    const tag = over(theme.tag, card)
    const location = over(theme.location, card)
    const weather = over(theme.weather, card)
    return {
      darkMode: toneOf(background) < 50,
      isCustom: true,
      primary,
      onPrimary,
      // The container that a theme carries may be left over from the one that it was made from.
      primaryContainer: primary,
      onPrimaryContainer: onPrimary,
      background,
      onBackground: readable(theme.onBackground, background),
      surface,
      onSurface: readable(theme.onSurface, surface),
      // A picture behind the cards may shine through them.
      card: theme.card,
      onCard: readable(theme.onCard, card),
      tag,
      onTag: readable(theme.onTag, tag),
      location,
      onLocation: readable(theme.onLocation, location),
      weather,
      onWeather: readable(theme.onWeather, weather),
    }
  },
}
