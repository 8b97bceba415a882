import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { customThemeProvider } from '#app/theme/selected_custom_themes.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { now } from '#common/time/clock.ts'

/** All themes that the user can choose, in order. The list is empty until `refresh` is called. */
export class ThemeColors extends Notifier<readonly ThemeColor[]> {
  build(): readonly ThemeColor[] {
    refreshOnChange(this.ref, [diaryTheme], () => this.refresh())
    return []
  }

  async refresh(): Promise<void> {
    this.state = await core.diaryThemeDao.getThemes()
  }

  /** Adds a theme that the user has created on this device, and gives it an id. Returns whether it was saved. */
  addTheme(theme: ThemeColor): Promise<boolean> {
    return this.addMarketTheme({ ...theme, themeId: IdHelper.uniqueId(AppHelper.facts, now()) })
  }

  /** Adds a theme that already has an id, for example one from the market. Returns whether it was saved. */
  async addMarketTheme(theme: ThemeColor): Promise<boolean> {
    // The new theme comes last in the list, so the other themes must be loaded first.
    if (this.state.length === 0) await this.refresh()
    const added = { ...theme, position: Math.max(-1, ...this.state.map(({ position }) => position)) + 1 }
    const themes = [...this.state.filter(({ themeId }) => themeId !== added.themeId), added]
    return this.showAndWrite(themes, () => core.diaryThemeDao.addTheme(ThemeColor.toData(added)))
  }

  async updateTheme(theme: ThemeColor): Promise<boolean> {
    const themes = this.state.map((each) => (each.themeId === theme.themeId ? theme : each))
    const before = this.state.find(({ themeId }) => themeId === theme.themeId)
    const saving = this.showAndWrite(themes, () => core.diaryThemeDao.updateTheme(ThemeColor.toData(theme)))
    const custom = this.ref.notifier(customThemeProvider)
    custom.updateTheme(theme)
    const isSaved = await saving
    if (!isSaved && before) custom.updateTheme(before)
    return isSaved
  }

  delete(theme: ThemeColor): void {
    const themes = this.state.filter(({ themeId }) => themeId !== theme.themeId)
    void this.showAndWrite(themes, () => core.diaryThemeDao.deleteThemeByName(theme.themeId))
    this.ref.notifier(customThemeProvider).deleteTheme(theme)
  }
}

export const themeColorsProvider = notifierProvider('themeColorsProvider', () => new ThemeColors(), {
  autoDispose: true,
})
