import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { provider } from '#app/providers/provider.ts'
import { deviceDarkModeProvider } from '#app/theme/device_dark_mode.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'

/**
 * The custom theme in use, or null. If the device switches to dark mode while the app is open, the custom theme stays until the
 * user changes the theme settings or starts the app again.
 */
export const customThemeColorProvider = provider<ThemeColor | null>('customThemeColorProvider', (ref) => {
  const config = ref.watch(customThemeProvider)
  if (!config.enable) return null
  const light = { id: config.name, text: config.theme }
  const dark = { id: config.darkThemeName, text: config.darkTheme }
  const [first, second] = ref.read(deviceDarkModeProvider) ? [dark, light] : [light, dark]
  const { id, text } = first.text ? first : second
  if (text === '') return null
  try {
    return { ...ThemeColor.fromString(text), themeId: id }
  } catch (error) {
    BugHelper.report(error)
    return null
  }
})
