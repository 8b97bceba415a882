import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import { CustomThemeConfig } from '#common/records/themes/custom_theme_config.ts'
import { ThemeColor } from '#common/records/themes/theme_color.ts'
import { sleep } from '#common/time/sleep.ts'

/** A start has other things to do first. */
const pauseBeforeDraw = 5000

/** Which of the themes that people make are in use, and whether any is. */
class CustomTheme extends RecordNotifier<'theme_config'> {
  constructor() {
    super('theme_config')
  }

  override build(): CustomThemeConfig {
    const stored = super.build()
    const config = withDrawnThemes(stored)
    if (config !== stored) void KVHelper.put('theme_config', CustomThemeConfig.toJsonText(config))
    return config
  }

  /** Chooses a theme; whether any is in force is another question. */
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

  /** Chooses a theme and puts it on. */
  wear(theme: ThemeColor): void {
    this.themeColor(theme)
    this.enableCustomTheme(true)
  }

  enableCustomTheme(enable: boolean): void {
    this.change('enable', enable)
  }

  randomCustomTheme(random: boolean): void {
    this.change('random', random)
  }

  /** Draws the themes of the next start; today's stay. */
  async refreshRandomTheme(): Promise<void> {
    await sleep(pauseBeforeDraw)
    if (!this.state.enable || !this.state.random) return
    const light = await core.diaryThemeDao.randomTheme(false)
    const dark = await core.diaryThemeDao.randomTheme(true)
    void this.replace({
      ...this.state,
      ...(light && { randomTheme: ThemeColor.toJsonText(light) }),
      ...(dark && { randomDarkTheme: ThemeColor.toJsonText(dark) }),
    })
  }

  /** A theme in use was edited. */
  updateTheme(theme: ThemeColor): void {
    const text = ThemeColor.toJsonText(theme)
    this.#replaceUses(theme, { theme: text }, { darkTheme: text })
  }

  /** A theme in use was deleted. */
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

/** What was drawn at the last start is in use from now on. */
function withDrawnThemes(config: CustomThemeConfig): CustomThemeConfig {
  const light = config.random ? idOf(config.randomTheme) : null
  const dark = config.random ? idOf(config.randomDarkTheme) : null
  if (light === null && dark === null) return config
  return {
    ...config,
    ...(light !== null && { name: light, theme: config.randomTheme, randomTheme: '' }),
    ...(dark !== null && { darkThemeName: dark, darkTheme: config.randomDarkTheme, randomDarkTheme: '' }),
  }
}

/** Null when the text is no theme. */
function idOf(themeText: string): string | null {
  try {
    return ThemeColor.fromString(themeText).themeId
  } catch {
    return null
  }
}
