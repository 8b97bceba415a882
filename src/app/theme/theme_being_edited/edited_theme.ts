import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { newCustomTheme } from './new_custom_theme.ts'

/** The theme that the user is editing. Each colour is set separately: no other colour changes with it. */
class EditThemeColor extends Notifier<ThemeColor> {
  build(): ThemeColor {
    return newCustomTheme()
  }

  /** Replaces the theme that is being edited by another one. */
  init(theme: ThemeColor): void {
    this.state = theme
  }

  change<Slot extends keyof ThemeColor>(slot: Slot, value: ThemeColor[Slot]): void {
    this.state = { ...this.state, [slot]: value }
  }
}

export const editThemeColorProvider = notifierProvider('editThemeColorProvider', () => new EditThemeColor(), {
  autoDispose: true,
})
