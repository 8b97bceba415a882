import { Diary } from '#common/records/entries/diary.ts'
import { listOf, nested } from '#common/records/field.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { record } from '#common/records/record.ts'
import { Tag } from '#common/records/tags/tag.ts'

/** An unsaved entry in the form in which older app versions stored it. */
export const DiaryDraft = record('DiaryDraft', {
  diary: nested(Diary),
  tags: listOf(Tag),
  medias: listOf(DiaryMedia),
})

export type DiaryDraft = ReturnType<typeof DiaryDraft.of>
