/*
 * Writes one row for each built-in theme, keyed by the theme's untranslated name, while the title
 * inside the stored JSON follows the language that is current during the call. Positions start at
 * 1.
 */
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { VomoThemes } from './built_in_themes.ts'

/** Adds the built-in themes. Existing ones are replaced. */
export function addDefaultThemes(db: TableStore): void {
  for (const [index, theme] of VomoThemes.themes.entries()) {
    db.insertOrReplace(diaryTheme, {
      id: theme.name,
      theme: ThemeColor.toJsonText({ ...theme, name: VomoThemes.titleOf(theme) }),
      position: index + 1,
      dark: theme.darkMode,
    })
  }
}
