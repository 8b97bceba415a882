import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { Font } from '#common/records/themes/font_preference.ts'
import { activeThemeProvider } from './active_theme.ts'
import { preloadAppFontForUiTexts } from './preload_app_font.ts'
import { customThemeProvider } from './selected_custom_themes.ts'
import { StatusBarColor } from './status_bar_color.ts'
import { fontProperties, themeAttributes, themeProperties } from './theme_properties.ts'
import { fontConfigProvider } from './user_fonts/font_config.ts'
import { FontHelper } from './user_fonts/font_helper.ts'

const storageName = 'paper'

/**
 * Background colour of the page when the app was last open. It is used until the core has sent the theme, so that a dark page
 * doesn't start with a white flash.
 */
const lastBackground = localStorage.getItem(storageName) ?? ''
document.body.style.background = lastBackground
if (lastBackground !== '') StatusBarColor.setThemeBackground(lastBackground)

/**
 * Applies the current theme and font to the page, now and after each change. Components take their colours from CSS variables
 * of the root element, so no component has to render again.
 */
export function applyTheme(container: ProviderContainer): void {
  const root = document.documentElement
  const setProperties = (properties: Readonly<Record<string, string>>) => {
    for (const [name, value] of Object.entries(properties)) root.style.setProperty(name, value)
  }
  container.listen(
    activeThemeProvider,
    (theme) => {
      for (const [name, value] of Object.entries(themeAttributes(theme))) root.setAttribute(name, value)
      setProperties(themeProperties(theme))
      document.body.style.background = ''
      localStorage.setItem(storageName, getComputedStyle(document.body).backgroundColor)
      StatusBarColor.setThemeBackground(ColorExt.toCss(theme.background))
    },
    { immediate: true },
  )
  container.listen(
    fontConfigProvider,
    (font) => {
      setProperties(fontProperties(font))
      if (Font.isFileFont(font)) void FontHelper.loadFont(font.fontName)
    },
    { immediate: true },
  )
  void preloadAppFontForUiTexts()
  void container.notifier(customThemeProvider).refreshRandomTheme()
}
