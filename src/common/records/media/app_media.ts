import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { Comment } from '#common/records/comments/comment.ts'
import { Diary } from '#common/records/entries/diary.ts'
import { integer, listOf, nested } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { DiaryMedia } from './diary_media.ts'

/** A picture or file of the album with the entry or the comment that has it: one of the two is there. */
export const AppMedia = record('AppMedia', {
  media: nested(DiaryMedia),
  diary: nested(Diary).nullable(),
  comment: nested(Comment).nullable(),
})

export type AppMedia = ReturnType<typeof AppMedia.of>

/** What the album shows of one day or one month, which is written as its first day. */
export const DateMedia = record('DateMedia', { date: integer<DayMs>(), medias: listOf(AppMedia) })

export type DateMedia = ReturnType<typeof DateMedia.of>

export const AppMediaExt = {
  /** What its owner says, in one line. */
  content({ diary, comment }: AppMedia): string {
    if (comment) return comment.comment
    if (!diary) throw new Error('This media belongs to nothing')
    return diary.event && QuillDocumentHelper.diaryToPlainText(diary.event).replaceAll('\n', ' ').trim()
  },

  /** A comment counts for the day that it was in UTC. */
  date({ diary, comment }: AppMedia): DayMs {
    if (diary) return diary.date
    if (!comment) throw new Error('This media belongs to nothing')
    return new Date(comment.createTime).setUTCHours(0, 0, 0, 0) as DayMs
  },

  month(media: AppMedia): DayMs {
    const day = new Date(AppMediaExt.date(media))
    return DayMs.of(day.getUTCFullYear(), day.getUTCMonth() + 1, 1)
  },
}
