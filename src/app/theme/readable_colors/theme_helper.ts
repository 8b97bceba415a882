import type { ThemeData } from '#app/theme/theme_data.ts'
import { ColorHelper } from '#app/theme/theme_from_seed_color/color_helper.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { blendOver, ensureReadable, ensureVisible, lightnessOf } from './contrast.ts'

export const ThemeHelper = {
  /**
   * Returns the colours of the custom theme `theme`, which are the same in light and dark mode. Without one, they are generated
   * from `seed`.
   */
  themeData: (isDark: boolean, seed: number, theme: ThemeColor | null): ThemeData =>
    theme ? ThemeHelper.themeDataFromThemeColor(theme) : ColorHelper.generateColor(isDark, seed),

  /**
   * Returns the colours with which a custom theme is drawn. A text colour that is too pale for its background is replaced by
   * the nearest readable tone. The stored theme isn't changed.
   */
  themeDataFromThemeColor(theme: ThemeColor): ThemeData {
    const background = blendOver(theme.background, 0xffffffff)
    const surface = blendOver(theme.surface, background)
    const card = blendOver(theme.card, background)
    const primary = blendOver(theme.primary, background)
    const onPrimary = ensureVisible(theme.onPrimary, primary)
    const tag = blendOver(theme.tag, card)
    const location = blendOver(theme.location, card)
    const weather = blendOver(theme.weather, card)
    return {
      darkMode: lightnessOf(background) < 50,
      isCustom: true,
      primary,
      onPrimary,
      // The theme's own container colour isn't used: it may be left over from the theme that it was copied from.
      primaryContainer: primary,
      onPrimaryContainer: onPrimary,
      background,
      onBackground: ensureReadable(theme.onBackground, background),
      surface,
      onSurface: ensureReadable(theme.onSurface, surface),
      // The colour of cards may be translucent, so that a background picture is visible through them.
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
