import { real } from '#common/records/field.ts'
import { FontPreference } from './font_preference.ts'
import type { ThemeFontInfo } from './theme_font_settings.ts'

/** Functions for the font settings that belong to a theme. */
export const ThemeFont = {
  toFontPreference: (font: ThemeFontInfo): FontPreference => FontPreference.of(font),

  /** Describes the font of a theme in two lines: its family, and then its size and line height. */
  fontInfo({ fontStyle, eventFontSize, lineHeight }: ThemeFontInfo): string {
    const height = real().codec.toJsonText(lineHeight / 10)
    return `${fontStyle}\n(Size: ${Math.trunc(eventFontSize)} Height: ${height})`
  },
}
