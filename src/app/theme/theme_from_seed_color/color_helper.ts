import { Hct, SchemeTonalSpot, TonalPalette } from '@material/material-color-utilities'
import { blendOver, contrastOf } from '#app/theme/readable_colors/contrast.ts'
import type { ThemeData } from '#app/theme/theme_data.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { StringColorExtension } from '#common/colour/string_color_extension.ts'

const white = 0xffffffff
const backgrounds = {
  light: { surface: white, background: 0xfff6f6f6 },
  dark: { surface: 0xff1a1a1d, background: 0xff0e0e0f },
}

export const ColorHelper = {
  /** Generates a whole theme from one colour. */
  generateColor(isDark: boolean, color: number): ThemeData {
    const seed = ColorExt.withOpacity(color, 1)
    const scheme = new SchemeTonalSpot(Hct.fromInt(seed), isDark, 0)
    const { surface, background } = isDark ? backgrounds.dark : backgrounds.light
    const textColor = scheme.onSurface >>> 0
    const container = scheme.primaryContainer >>> 0
    const chip = blendOver(ColorExt.withOpacity(container, 0.5), surface)
    const onChip = ColorHelper.accentOf(seed, isDark)
    return {
      darkMode: isDark,
      isCustom: false,
      primary: seed,
      // Colour of icons on a button that has the seed colour of the theme. On yellow, even white icons would be invisible, so
      // they are dark there.
      onPrimary: contrastOf(white, seed) >= 3 ? white : TonalPalette.fromInt(seed).tone(10) >>> 0,
      primaryContainer: container,
      onPrimaryContainer: scheme.onPrimaryContainer >>> 0,
      background,
      onBackground: textColor,
      surface,
      onSurface: textColor,
      card: surface,
      onCard: textColor,
      tag: chip,
      onTag: onChip,
      location: chip,
      onLocation: onChip,
      weather: chip,
      onWeather: onChip,
    }
  },

  /** Returns a lighter or darker tone of the primary colour that is readable as text. */
  accentOf: (primary: number, isDark: boolean): number =>
    TonalPalette.fromInt(primary).tone(isDark ? 80 : 40) >>> 0,

  /** Parses a colour with six or eight hexadecimal digits. Returns null for any other text. */
  stringToColor(text: string | null): number | null {
    const digits = text?.replaceAll('#', '') ?? ''
    if (digits.length !== 6 && digits.length !== 8) return null
    try {
      return StringColorExtension.toColor(digits)
    } catch {
      return null
    }
  },
}
