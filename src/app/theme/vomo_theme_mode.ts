import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'

const themeModes = ['system', 'light', 'dark'] as const

type ThemeMode = (typeof themeModes)[number]

/** Setting for the app's theme: light, dark, or like the device. */
class VomoThemeMode extends SettingNotifier<ThemeMode> {
  protected fromStored = (stored: unknown) => valueAtOrFirst(themeModes, Number(stored))
  protected toStored = (mode: ThemeMode) => themeModes.indexOf(mode)

  constructor() {
    super('theme_mode')
  }

  update(mode: ThemeMode): void {
    if (mode !== this.state) void this.replace(mode)
  }
}

export const vomoThemeModeProvider = notifierProvider('vomoThemeModeProvider', () => new VomoThemeMode())
