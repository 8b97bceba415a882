import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of templates: texts with which a new entry can begin. */
export const diaryTemplate = table('DiaryTemplate', 'vomo_diary_template', 'id', {
  id: text(),
  title: text(),
  /** Text of the template: delta operations as JSON, like an entry's body. */
  template: text(),
  position: integer(),
  deleted: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
})

export type DiaryTemplateData = Row<typeof diaryTemplate>
export const DiaryTemplateData = rowFunctions(diaryTemplate)
export type DiaryTemplateCompanion = Companion<typeof diaryTemplate>
