import { boolean, integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** A link between an entry and one of its tags. It is valid as long as neither the entry nor the tag is deleted. */
export const DiaryTagRel = record('DiaryTagRel', {
  id: text(),
  diaryId: text(),
  tagId: text(),
  createTime: integer<Instant>(),
  diaryDeleted: boolean().default(false),
  tagDeleted: boolean().default(false),
  diaryDeletedTime: integer<Instant>().default(0 as Instant),
  tagDeletedTime: integer<Instant>().default(0 as Instant),
})

export type DiaryTagRel = ReturnType<typeof DiaryTagRel.of>
