import type { Comment } from '#common/records/comments/comment.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { AppMedia } from './app_media.ts'
import type { DiaryMedia } from './diary_media.ts'

/**
 * An album on its way to the page: the media in their order, and each entry or comment that has any of them once.
 * An entry comes with its own text and values only.
 */
export interface AlbumMedias {
  readonly medias: readonly DiaryMedia[]
  readonly diaries: readonly Diary[]
  readonly comments: readonly Comment[]
}

export const AlbumMedias = {
  /** Each item with the entry or the comment that has it. */
  toAppMedias({ medias, diaries, comments }: AlbumMedias): AppMedia[] {
    const diaryOf = new Map(diaries.map((diary) => [diary.id, diary]))
    const commentOf = new Map(comments.map((comment) => [comment.id, comment]))
    return medias.map((media) => ({
      media,
      diary: diaryOf.get(media.diary ?? '') ?? null,
      comment: commentOf.get(media.comment ?? '') ?? null,
    }))
  },
}
