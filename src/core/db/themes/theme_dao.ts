/*
 * Reads and changes the stored colour themes. Deleting only sets a flag, which lets addTheme
 * revive the row, and both reading methods go through readThemes, which leaves out flagged and
 * unreadable rows.
 */
import { Logger } from '#common/logging/logger.ts'
import { ThemeColor } from '#common/records/themes/theme_colours_font_and_background.ts'
import { diaryTheme } from '#common/tables/theme_table.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'
import type { DiaryThemeDao } from './theme_dao_api.ts'

const logger = new Logger('AppDb')

export function createThemeDao(db: TableStore): DiaryThemeDao {
  /**
   * Returns stored themes. Skips those that can't be read: another device may have sent a theme that needs a newer app version.
   */
  const readThemes = (rest: string, ...values: boolean[]): ThemeColor[] =>
    db.rows(diaryTheme, `WHERE deleted = 0 ${rest}`, ...values).flatMap(({ id, theme, position }) => {
      try {
        // The row's id and position come last, so they win over any in the stored text.
        return { ...ThemeColor.fromString(theme), themeId: id, position }
      } catch (error) {
        logger.severe('Skipped an invalid theme', error)
        return []
      }
    })

  return {
    getThemes: () => readThemes('ORDER BY position'),
    addTheme: (theme) => db.revive(diaryTheme, theme),
    updateTheme: ({ position: _, ...theme }) => db.update(diaryTheme, theme, 'id = ?', theme.id) > 0,
    deleteThemeByName: (id) => db.update(diaryTheme, { deleted: true, updateTime: now() }, 'id = ?', id),
    // Shuffles before parsing, so the pick is the first readable theme, or null if there is none.
    randomTheme: (dark) => readThemes('AND dark = ? ORDER BY random()', dark)[0] ?? null,
  }
}
