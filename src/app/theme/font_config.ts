import { core } from '#app/bridge/core.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, provider } from '#app/providers/provider.ts'
import { Font, type FontPreference, ThemeFont } from '#common/records/themes/font_preference.ts'
import { customThemeColorProvider } from './custom_theme_color.ts'
import { vomoFontConfigProvider } from './vomo_font_config.ts'

/** The font that the custom theme brings, or null. A theme may come without the file that it names. */
class CustomThemeFontConfig extends AsyncNotifier<FontPreference | null> {
  async build(): Promise<FontPreference | null> {
    const brought = this.ref.watch(customThemeColorProvider)?.fontConfig
    if (!brought) return null
    const font = ThemeFont.toFontPreference(brought)
    const isThere = !Font.isFileFont(font) || (await core.fonts.find(font.fontName)) !== null
    return isThere ? font : null
  }
}

export const customThemeFontConfigProvider = asyncNotifierProvider(
  'customThemeFontConfigProvider',
  () => new CustomThemeFontConfig(),
)

/** The font in force. */
export const fontConfigProvider = provider<FontPreference>(
  'fontConfigProvider',
  (ref) => ref.watch(customThemeFontConfigProvider).value ?? ref.watch(vomoFontConfigProvider),
)
