import { boolean, integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

/** Links an entry to a tag. A link is valid as long as neither of the two is deleted. */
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
