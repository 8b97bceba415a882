import { BlurOverlay } from '#app/cards/blur_overlay.tsx'
import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { TimelineLabel } from '#app/cards/parts/timeline_label.tsx'
import { DiaryCardTimeline } from '#app/cards/parts/timeline_node.tsx'
import { useCardOpacity } from '#app/cards/use_card_opacity.ts'
import { useIsBlurred } from '#app/cards/use_is_blurred.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CommentText } from './comment_text.tsx'
import styles from './comments_below_card.module.css'
import { useCommentMenuOnTap } from './use_comment_menu_on_tap.ts'
import { useCommentsOnOrBelowCard } from './use_comments_on_or_below_card.ts'

/** An entry's comments below its card, connected by the timeline. */
export function DiaryTimeLineComments() {
  const floors = useCommentsOnOrBelowCard('timeline')
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  return floors.map(({ comment }) => (
    <div key={comment.id}>
      <div className={styles.row}>
        <DiaryCardTimeline hasLineAbove isOfComment />
        <TimelineLabel>
          <time>
            {TimeHelper.formatYMDByMs(comment.createTime)}{' '}
            {TimeHelper.formatTime(comment.createTime, twentyFour)}
          </time>
        </TimelineLabel>
      </div>
      <CommentBox comment={comment} />
    </div>
  ))
}

function CommentBox({ comment }: { readonly comment: Comment }) {
  const isBlurred = useIsBlurred()
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn(useCard().diariesType))
  return (
    <section
      // Ignores taps while the comment is blurred or the user selects entries. A tap would open the comment's menu, which shows
      // the text unblurred.
      inert={isBlurred || isSelecting}
      className={styles.comment}
      style={useCardOpacity()}
      {...useCommentMenuOnTap(comment)}
    >
      <BlurOverlay>
        <CommentText text={comment.comment} />
        <DiaryCardImages medias={comment.medias} />
      </BlurOverlay>
    </section>
  )
}
