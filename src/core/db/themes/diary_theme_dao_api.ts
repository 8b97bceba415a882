import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import type { DiaryThemeData } from '#common/tables/diary_theme.ts'

/** Themes that the user can choose. A theme that can't be read is left out. */
export interface DiaryThemeDao {
  getThemes(): ThemeColor[]
  /** Restores a deleted theme with the same id. */
  addTheme(theme: DiaryThemeData): void
  /** Replaces a theme, but keeps its position in the list. Returns false if there is no theme with this id. */
  updateTheme(theme: DiaryThemeData): boolean
  /** Takes the theme's id, which for built-in themes is the name. Returns the number of deleted themes. */
  deleteThemeByName(id: string): number
  randomTheme(dark: boolean): ThemeColor | null
}
