import { provider } from '#app/providers/provider.ts'
import { vomoThemeColorProvider } from './chosen_seed_color/vomo_theme_color.ts'
import { customThemeColorProvider } from './custom_theme_in_use/custom_theme_color.ts'
import { deviceDarkModeProvider } from './device_dark_mode.ts'
import { ThemeHelper } from './readable_colors/theme_helper.ts'
import type { ThemeData } from './theme_data.ts'
import { vomoThemeModeProvider } from './vomo_theme_mode.ts'

const themeDataProvider = (name: string, isDark: boolean) =>
  provider<ThemeData>(name, (ref) =>
    ThemeHelper.themeData(isDark, ref.watch(vomoThemeColorProvider), ref.watch(customThemeColorProvider)),
  )

const vomoLightThemeDataProvider = themeDataProvider('vomoLightThemeDataProvider', false)
const vomoDarkThemeDataProvider = themeDataProvider('vomoDarkThemeDataProvider', true)

/**
 * The colours of the current theme, for code outside of components. Components use the CSS variables in `tokens.css` instead.
 */
export const activeThemeProvider = provider<ThemeData>('activeThemeProvider', (ref) => {
  const mode = ref.watch(vomoThemeModeProvider)
  const isDark = mode === 'system' ? ref.watch(deviceDarkModeProvider) : mode === 'dark'
  return ref.watch(isDark ? vomoDarkThemeDataProvider : vomoLightThemeDataProvider)
})
