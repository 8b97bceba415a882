import type { Instant } from '#common/time/instant.ts'
import { boolean, integer, text } from './column.ts'
import { rowFunctions } from './row_functions.ts'
import { type Companion, type Row, table } from './table.ts'

/** Database table of the user's tags, which have two levels. */
export const diaryTag = table('DiaryTag', 'vomo_diary_tag', 'id', {
  id: text(),
  tag: text(),
  /** Id of the parent tag. Null or empty for a tag of the first level. */
  parentTagId: text().nullable().references('vomo_diary_tag (id)'),
  /** Position among the pinned tags, or 0 if the tag isn't pinned. */
  pinPosition: integer().default(0),
  deleted: boolean().default(false),
  archived: boolean().default(false),
  createTime: integer<Instant>(),
  updateTime: integer<Instant>(),
  color: integer(),
  deletedTime: integer<Instant>()
    .nullable()
    .default(0 as Instant),
  latestUsedTime: integer<Instant>()
    .nullable()
    .default(0 as Instant),
})

export type DiaryTagData = Row<typeof diaryTag>
export const DiaryTagData = rowFunctions(diaryTag)
export type DiaryTagCompanion = Companion<typeof diaryTag>
