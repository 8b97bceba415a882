import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { NumberedComment } from '#common/records/comments/number_comments.ts'
import { currentLanguage } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CommentText } from './comment_text.tsx'
import styles from './comment_view.module.css'
import { useCommentMenuOnTap } from './use_comment_menu_on_tap.ts'

/** A comment with its time and, in Chinese, its number. */
export function DiaryCommentView({ comment, floor }: NumberedComment) {
  const { createTime } = comment
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  return (
    <section className={styles.comment} {...useCommentMenuOnTap(comment)}>
      <header className={styles.header}>
        <time>
          {TimeHelper.formatYMDByMs(createTime)} {TimeHelper.formatTime(createTime, twentyFour)}
        </time>
        {currentLanguage() === 'zh' && S.commentFloor(floor)}
      </header>
      <CommentText text={comment.comment} />
      <DiaryCardImages medias={comment.medias} />
    </section>
  )
}
