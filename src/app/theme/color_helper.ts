import { Hct, SchemeTonalSpot, TonalPalette } from '@material/material-color-utilities'
import { ColorExt } from '#common/colour/color_ext.ts'
import { StringColorExtension } from '#common/colour/string_color_extension.ts'
import { blendOver, contrastOf } from './contrast.ts'
import type { ThemeData } from './theme_data.ts'

const white = 0xffffffff
const papers = {
  light: { surface: white, background: 0xfff6f6f6 },
  dark: { surface: 0xff1a1a1d, background: 0xff0e0e0f },
}

export const ColorHelper = {
  /** All the colours that grow from one. */
  generateColor(isDark: boolean, color: number): ThemeData {
    const seed = ColorExt.withOpacity(color, 1)
    const scheme = new SchemeTonalSpot(Hct.fromInt(seed), isDark, 0)
    const { surface, background } = isDark ? papers.dark : papers.light
    const ink = scheme.onSurface >>> 0
    const container = scheme.primaryContainer >>> 0
    const chip = blendOver(ColorExt.withOpacity(container, 0.5), surface)
    const onChip = ColorHelper.accentOf(seed, isDark)
    return {
      darkMode: isDark,
      isCustom: false,
      primary: seed,
      // Only marks stand on the seed itself. On a yellow one even those would be lost in white.
      onPrimary: contrastOf(white, seed) >= 3 ? white : TonalPalette.fromInt(seed).tone(10) >>> 0,
      primaryContainer: container,
      onPrimaryContainer: scheme.onPrimaryContainer >>> 0,
      background,
      onBackground: ink,
      surface,
      onSurface: ink,
      card: surface,
      onCard: ink,
      tag: chip,
      onTag: onChip,
      location: chip,
      onLocation: onChip,
      weather: chip,
      onWeather: onChip,
    }
  },

  /** The tone of a bright colour in which one can read words. */
  accentOf: (primary: number, isDark: boolean): number =>
    TonalPalette.fromInt(primary).tone(isDark ? 80 : 40) >>> 0,

  /** A colour as people write it, with six digits or with eight; null for any other text. */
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
