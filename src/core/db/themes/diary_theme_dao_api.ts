import type { ThemeColor } from '#common/records/themes/theme_color.ts'
import type { DiaryThemeData } from '#common/tables/diary_theme.ts'

/** The themes to choose from. A theme that can't be read is left out. */
export interface DiaryThemeDao {
  getThemes(): ThemeColor[]
  /** A deleted theme with the same id lives again. */
  addTheme(theme: DiaryThemeData): void
  /** The theme keeps its place in the list. Answers whether there was one to replace. */
  updateTheme(theme: DiaryThemeData): boolean
  /** Takes the theme's id, which is the name of those that every diary begins with. Answers how many were deleted. */
  deleteThemeByName(id: string): number
  randomTheme(dark: boolean): ThemeColor | null
}
