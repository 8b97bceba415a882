/*
 * Defines the table once and derives the row type, the row functions and the companion type from
 * it, so a new column reaches all three. Only `id`, `theme` and `position` have no default.
 */
import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of the themes that the user can choose, each as JSON. */
export const diaryTheme = table('DiaryTheme', 'vomo_diary_theme', 'id', {
  id: text(),
  theme: text(),
  position: integer(),
  dark: boolean().default(false),
  deleted: boolean().default(false),
  createTime: integer<Instant>().default(0 as Instant),
  updateTime: integer<Instant>().default(0 as Instant),
})

export type DiaryThemeData = Row<typeof diaryTheme>
/**
 * Shares its name with the type, so one import serves both.
 */
export const DiaryThemeData = rowFunctions(diaryTheme)
export type DiaryThemeCompanion = Companion<typeof diaryTheme>
