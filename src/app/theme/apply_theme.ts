import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { Font } from '#common/records/themes/font_preference.ts'
import { activeThemeProvider } from './active_theme.ts'
import { customThemeProvider } from './custom_theme.ts'
import { fontConfigProvider } from './font_config.ts'
import { FontHelper } from './font_helper.ts'
import { preloadTextFont } from './preload_fonts.ts'
import { StatusBarColor } from './status_bar_color.ts'
import { fontProperties, themeAttributes, themeProperties } from './theme_properties.ts'

const paper = 'paper'

/** Until the core tells the theme the page lies on the paper that it had last: nobody in the dark wants a white light. */
const last = localStorage.getItem(paper) ?? ''
document.body.style.background = last
if (last !== '') StatusBarColor.paint(last)

/**
 * Dresses the page in the theme and the font in force. Whatever is drawn takes its colours from the root, so a change
 * is one frame's work and no view is drawn anew.
 */
export function applyTheme(container: ProviderContainer): void {
  const root = document.documentElement
  const dress = (properties: Readonly<Record<string, string>>) => {
    for (const [name, value] of Object.entries(properties)) root.style.setProperty(name, value)
  }
  container.listen(
    activeThemeProvider,
    (theme) => {
      for (const [name, value] of Object.entries(themeAttributes(theme))) root.setAttribute(name, value)
      dress(themeProperties(theme))
      document.body.style.background = ''
      localStorage.setItem(paper, getComputedStyle(document.body).backgroundColor)
      StatusBarColor.paint(ColorExt.toCss(theme.background))
    },
    { immediate: true },
  )
  container.listen(
    fontConfigProvider,
    (font) => {
      dress(fontProperties(font))
      if (Font.isFileFont(font)) void FontHelper.loadFont(font.fontName)
    },
    { immediate: true },
  )
  void preloadTextFont()
  void container.notifier(customThemeProvider).refreshRandomTheme()
}
