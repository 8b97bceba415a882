import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { CustomThemeConfig } from '#common/records/themes/chosen_themes.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { sleep } from '#common/time/sleep.ts'

/** Time in ms to wait after the start before random themes are picked, because more important work is done first. */
const randomPickDelay = 5000

/** Setting for the selected custom themes, one for light and one for dark mode, and whether custom themes are enabled. */
class CustomTheme extends SettingRecordNotifier<'theme_config'> {
  constructor() {
    super('theme_config')
  }

  override build(): CustomThemeConfig {
    const stored = super.build()
    const config = withRandomThemes(stored)
    if (config !== stored) void KVHelper.put('theme_config', CustomThemeConfig.toJsonText(config))
    return config
  }

  /** Selects the same custom theme for light and dark mode. It is only used if custom themes are enabled. */
  themeColor(theme: ThemeColor): void {
    const text = ThemeColor.toJsonText(theme)
    void this.replace({
      ...this.state,
      name: theme.themeId,
      theme: text,
      darkThemeName: theme.themeId,
      darkTheme: text,
    })
  }

  /** Selects the same custom theme for light and dark mode, and enables custom themes. */
  enableTheme(theme: ThemeColor): void {
    this.themeColor(theme)
    this.enableCustomTheme(true)
  }

  enableCustomTheme(enable: boolean): void {
    this.change('enable', enable)
  }

  randomCustomTheme(random: boolean): void {
    this.change('random', random)
  }

  /** Picks the random themes that the app will use after its next start. The current themes stay the same. */
  async refreshRandomTheme(): Promise<void> {
    await sleep(randomPickDelay)
    if (!this.state.enable || !this.state.random) return
    const light = await core.diaryThemeDao.randomTheme(false)
    const dark = await core.diaryThemeDao.randomTheme(true)
    void this.replace({
      ...this.state,
      ...(light && { randomTheme: ThemeColor.toJsonText(light) }),
      ...(dark && { randomDarkTheme: ThemeColor.toJsonText(dark) }),
    })
  }

  /** Must be called after a theme was edited, because the setting contains a copy of each selected theme. */
  updateTheme(theme: ThemeColor): void {
    const text = ThemeColor.toJsonText(theme)
    this.#replaceUses(theme, { theme: text }, { darkTheme: text })
  }

  /** Must be called after a theme was deleted, because the setting contains a copy of each selected theme. */
  deleteTheme(theme: ThemeColor): void {
    const isUsed = this.#replaceUses(theme, { name: '', theme: '' }, { darkThemeName: '', darkTheme: '' })
    if (isUsed) void this.refreshRandomTheme()
  }

  #replaceUses(
    { themeId }: ThemeColor,
    light: Partial<CustomThemeConfig>,
    dark: Partial<CustomThemeConfig>,
  ): boolean {
    const { name, darkThemeName } = this.state
    if (themeId !== name && themeId !== darkThemeName) return false
    void this.replace({
      ...this.state,
      ...(themeId === name && light),
      ...(themeId === darkThemeName && dark),
    })
    return true
  }
}

export const customThemeProvider = notifierProvider('customThemeProvider', () => new CustomTheme())

/** At the start of the app, selects the random themes that were picked while it last ran. */
function withRandomThemes(config: CustomThemeConfig): CustomThemeConfig {
  const light = config.random ? idOf(config.randomTheme) : null
  const dark = config.random ? idOf(config.randomDarkTheme) : null
  if (light === null && dark === null) return config
  return {
    ...config,
    ...(light !== null && { name: light, theme: config.randomTheme, randomTheme: '' }),
    ...(dark !== null && { darkThemeName: dark, darkTheme: config.randomDarkTheme, randomDarkTheme: '' }),
  }
}

/** Returns the id of a theme in its stored form, or null if the text isn't a valid theme. */
function idOf(themeText: string): string | null {
  try {
    return ThemeColor.fromString(themeText).themeId
  } catch {
    return null
  }
}
