import { real } from '#common/records/field.ts'
import { FontPreference } from './font_preference.ts'
import type { ThemeFontInfo } from './theme_font_info.ts'

/** Functions for the font that belongs to a theme. */
export const ThemeFont = {
  toFontPreference: (font: ThemeFontInfo): FontPreference => FontPreference.of(font),

  /** Returns the font and its sizes in two lines. */
  fontInfo({ fontStyle, eventFontSize, lineHeight }: ThemeFontInfo): string {
    const height = real().codec.toJsonText(lineHeight / 10)
    return `${fontStyle}\n(Size: ${Math.trunc(eventFontSize)} Height: ${height})`
  },
}
