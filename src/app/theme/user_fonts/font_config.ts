import { core } from '#app/bridge/core.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, provider } from '#app/providers/provider.ts'
import { customThemeColorProvider } from '#app/theme/custom_theme_in_use/custom_theme_color.ts'
import { ThemeFont } from '#common/records/themes/describe_theme_font.ts'
import { Font, type FontPreference } from '#common/records/themes/font_preference.ts'
import { vomoFontConfigProvider } from './chosen_font.ts'

/** The font that the custom theme sets. Null if it sets none, or if the font file isn't on this device. */
class CustomThemeFontConfig extends AsyncNotifier<FontPreference | null> {
  async build(): Promise<FontPreference | null> {
    const themeFont = this.ref.watch(customThemeColorProvider)?.fontConfig
    if (!themeFont) return null
    const font = ThemeFont.toFontPreference(themeFont)
    const isAvailable = !Font.isFileFont(font) || (await core.fonts.find(font.fontName)) !== null
    return isAvailable ? font : null
  }
}

export const customThemeFontConfigProvider = asyncNotifierProvider(
  'customThemeFontConfigProvider',
  () => new CustomThemeFontConfig(),
)

/** The app's current font: the one of the custom theme, otherwise the one that the user has chosen. */
export const fontConfigProvider = provider<FontPreference>(
  'fontConfigProvider',
  (ref) => ref.watch(customThemeFontConfigProvider).value ?? ref.watch(vomoFontConfigProvider),
)
