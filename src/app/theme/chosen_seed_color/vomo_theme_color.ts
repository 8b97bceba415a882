import { notifierProvider } from '#app/providers/provider.ts'
import { SettingNotifier } from '#app/state/setting_notifier.ts'
import { VomoColor } from '#app/theme/preset_seed_colors.ts'

/** The colour from which the app's theme is generated if no custom theme is in use. */
class VomoThemeColor extends SettingNotifier<number> {
  protected fromStored = (stored: unknown) =>
    typeof stored === 'number' && stored >= 0 && stored <= 0xffffffff ? stored : VomoColor.orange.color
  protected toStored = (color: number) => color

  constructor() {
    super('theme_color')
  }

  update(color: number): void {
    if (color !== this.state) void this.replace(color)
  }
}

export const vomoThemeColorProvider = notifierProvider('vomoThemeColorProvider', () => new VomoThemeColor())
