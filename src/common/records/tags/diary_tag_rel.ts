import { boolean, integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

/** That an entry has a tag. The link lives while neither of its sides is deleted. */
export const DiaryTagRel = record('DiaryTagRel', {
  id: text(),
  diaryId: text(),
  tagId: text(),
  createTime: integer<Millis>(),
  diaryDeleted: boolean().default(false),
  tagDeleted: boolean().default(false),
  diaryDeletedTime: integer<Millis>().default(0 as Millis),
  tagDeletedTime: integer<Millis>().default(0 as Millis),
})

export type DiaryTagRel = ReturnType<typeof DiaryTagRel.of>
