import { core } from '#app/bridge/core.ts'
import { AppHelper } from '#app/bridge/device_facts.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { IdHelper } from '#common/ids/id_helper.ts'
import { Comment } from '#common/records/comments/comment.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { now } from '#common/time/clock.ts'

/** Creates a comment with the current time. It isn't saved yet. */
export function createComment(diary: string, text: string): Comment {
  const time = now()
  const id = IdHelper.uniqueId(AppHelper.facts, time, `comment_${text}`)
  return Comment.of({ id, diary, comment: text, image: '', createTime: time, updateTime: time })
}

/**
 * Copies the picked files into the diary and then saves the comment. After an error it can be called again with the same
 * comment. Resolves when the entry's card shows the comment.
 */
export async function saveComment(comment: Comment, opened: Comment | null): Promise<void> {
  const medias: DiaryMedia[] = []
  for (const media of comment.medias) {
    medias.push(
      await core.media.saveToLocal({ ...media, diary: null, comment: comment.id }, comment.createTime),
    )
  }
  await core.diaryCommentDao.saveComment({ ...comment, medias }, opened)
  await AppGlobalRef.ref.notifier(diaryCacheProvider).refresh(comment.diary)
}

export async function deleteComment({ id, diary }: Comment): Promise<void> {
  await core.diaryCommentDao.deleteComment(id)
  await AppGlobalRef.ref.notifier(diaryCacheProvider).refresh(diary)
}
