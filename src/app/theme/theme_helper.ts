import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import { ColorHelper } from './color_helper.ts'
import { blendOver, ensureReadable, toneOf, visible } from './contrast.ts'
import type { ThemeData } from './theme_data.ts'

export const ThemeHelper = {
  /** A custom theme looks the same by day and by night. */
  themeData: (isDark: boolean, seed: number, theme: ThemeColor | null): ThemeData =>
    theme ? ThemeHelper.themeDataFromThemeColor(theme) : ColorHelper.generateColor(isDark, seed),

  /** An ink that is too pale for its paper is drawn in the nearest tone that is not; the theme itself keeps it. */
  themeDataFromThemeColor(theme: ThemeColor): ThemeData {
    const background = blendOver(theme.background, 0xffffffff)
    const surface = blendOver(theme.surface, background)
    const card = blendOver(theme.card, background)
    const primary = blendOver(theme.primary, background)
    const onPrimary = visible(theme.onPrimary, primary)
    const tag = blendOver(theme.tag, card)
    const location = blendOver(theme.location, card)
    const weather = blendOver(theme.weather, card)
    return {
      darkMode: toneOf(background) < 50,
      isCustom: true,
      primary,
      onPrimary,
      // The container that a theme carries may be left over from the one that it was made from.
      primaryContainer: primary,
      onPrimaryContainer: onPrimary,
      background,
      onBackground: ensureReadable(theme.onBackground, background),
      surface,
      onSurface: ensureReadable(theme.onSurface, surface),
      // A picture behind the cards may shine through them.
      card: theme.card,
      onCard: ensureReadable(theme.onCard, card),
      tag,
      onTag: ensureReadable(theme.onTag, tag),
      location,
      onLocation: ensureReadable(theme.onLocation, location),
      weather,
      onWeather: ensureReadable(theme.onWeather, weather),
    }
  },
}
