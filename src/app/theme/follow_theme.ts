import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { ColorExt } from '#common/colour/color_ext.ts'
import { Font } from '#common/records/themes/font_preference.ts'
import { customThemeProvider } from './custom_theme.ts'
import { fontConfigProvider } from './font_config.ts'
import { FontHelper } from './font_helper.ts'
import { fetchOwnLetters } from './own_letters.ts'
import { PhonesBar } from './phones_bar.ts'
import { themeInForceProvider } from './theme_in_force.ts'
import { fontProperties, themeAttributes, themeProperties } from './theme_properties.ts'

const paper = 'paper'

/** Until the core tells the theme the page lies on the paper that it had last: nobody in the dark wants a white light. */
const last = localStorage.getItem(paper) ?? ''
document.body.style.background = last
if (last !== '') PhonesBar.paint(last)

/**
 * Dresses the page in the theme and the font in force. Whatever is drawn takes its colours from the root, so a change
 * is one frame's work and no view is drawn anew.
 */
export function followTheme(container: ProviderContainer): void {
  const root = document.documentElement
  const dress = (properties: Readonly<Record<string, string>>) => {
    for (const [name, value] of Object.entries(properties)) root.style.setProperty(name, value)
  }
  container.listen(
    themeInForceProvider,
    (theme) => {
      for (const [name, value] of Object.entries(themeAttributes(theme))) root.setAttribute(name, value)
      dress(themeProperties(theme))
      document.body.style.background = ''
      localStorage.setItem(paper, getComputedStyle(document.body).backgroundColor)
      PhonesBar.paint(ColorExt.toCss(theme.background))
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
  void fetchOwnLetters()
  void container.notifier(customThemeProvider).refreshRandomTheme()
}
