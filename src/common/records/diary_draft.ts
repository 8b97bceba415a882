import { Diary } from './diary.ts'
import { DiaryMedia } from './diary_media.ts'
import { listOf, nested } from './field.ts'
import { record } from './record.ts'
import { Tag } from './tag.ts'

/** An entry that the editor keeps until it is saved. */
export const DiaryDraft = record('DiaryDraft', {
  diary: nested(Diary),
  tags: listOf(Tag),
  medias: listOf(DiaryMedia),
})

export type DiaryDraft = ReturnType<typeof DiaryDraft.of>
