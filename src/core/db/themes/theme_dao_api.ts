import type { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import type { DiaryThemeData } from '#common/tables/theme_table.ts'

/** Methods for the colour themes that the user can choose. A theme that can't be read is left out. */
export interface DiaryThemeDao {
  getThemes(): ThemeColor[]
  /** Adds a theme. Restores a deleted one with the same id. */
  addTheme(theme: DiaryThemeData): void
  /** Replaces the stored theme with the same id, but keeps its position in the list. Returns false if there is none. */
  updateTheme(theme: DiaryThemeData): boolean
  /** Deletes a theme by its id, which for built-in themes is the name. Returns the number of deleted themes. */
  deleteThemeByName(id: string): number
  randomTheme(dark: boolean): ThemeColor | null
}
