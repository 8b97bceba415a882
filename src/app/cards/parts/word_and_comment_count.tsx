import { ChatCircleDotsIcon } from '@phosphor-icons/react/ChatCircleDots'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { NarrowFullWidthColons } from '#app/widgets/narrow_full_width_colons.tsx'
import { commentButtonTypes } from '#common/records/preferences/general_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { S } from '#common/texts/s.ts'
import styles from './word_and_comment_count.module.css'

/** The number of words, if the user wants to see it, and the number of comments. */
export function DiaryCardOtherInfoView() {
  const hasLargePhoto = useCard().cardType === 'insCard'
  const hasWordCount = useWatch(diaryConfigStateProvider, ({ showWordCount }) => showWordCount)
  const wordCount = useCard().diary.wordCount
  const hasComments = useHasCommentButton()
  const showsWordCount = hasWordCount && wordCount > 0
  if (!showsWordCount && !hasComments) return null
  return (
    <div className={styles.info} data-far={hasLargePhoto}>
      {showsWordCount && (
        <span>
          <NarrowFullWidthColons text={S.wordCount(wordCount)} />
        </span>
      )}
      {hasComments && <CommentCountView />}
    </div>
  )
}

function useHasCommentButton(): boolean {
  const type = useCard().diariesType
  const rule = useWatch(diaryConfigStateProvider, (config) =>
    valueAtOrFirst(commentButtonTypes, config.commentButtonType),
  )
  const hasComments = useCard().diary.comments.length > 0
  if (type === 'share' || type === 'trash') return false
  return rule === 'alwaysShow' || (rule === 'onlyExist' && hasComments)
}

function CommentCountView() {
  const { id, comments } = useCard().diary
  return (
    <button
      type="button"
      className={styles.comments}
      aria-label={`${S.comment} ${comments.length}`}
      onClick={() => void NavigationHelper.addOrEditComment(id)}
    >
      <ChatCircleDotsIcon size={16} />
      {comments.length || S.comment}
    </button>
  )
}
