import { DiaryCardImages } from '#app/cards/media/diary_card_images.tsx'
import { AxisLabel } from '#app/cards/parts/axis_label.tsx'
import { DiaryCardTimeline } from '#app/cards/parts/diary_card_timeline.tsx'
import { useIsVeiled } from '#app/cards/use_is_veiled.ts'
import { usePaperStyle } from '#app/cards/use_paper_style.ts'
import { Veil } from '#app/cards/veil.tsx'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_place.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CommentText } from './comment_text.tsx'
import { useShownComments } from './shown_comments.ts'
import styles from './time_line_comments.module.css'
import { useCommentTaps } from './use_comment_taps.ts'

/** An entry's comments behind its card: the axis leads from one to the next. */
export function DiaryTimeLineComments() {
  const floors = useShownComments('timeline')
  const twentyFour = useWatch(diaryConfigStateProvider, (config) => config.twentyFour)
  return floors.map(({ comment }) => (
    <div key={comment.id}>
      <div className={styles.row}>
        <DiaryCardTimeline hasLineAbove isOfComment />
        <AxisLabel>
          <time>
            {TimeHelper.formatYMDByMs(comment.createTime)}{' '}
            {TimeHelper.formatTime(comment.createTime, twentyFour)}
          </time>
        </AxisLabel>
      </div>
      <CommentBox comment={comment} />
    </div>
  ))
}

function CommentBox({ comment }: { readonly comment: Comment }) {
  const isVeiled = useIsVeiled()
  const isChoosing = useWatch(diarySelectorProvider, selectsIn(useCard().diariesType))
  return (
    <section
      // Its menu would tell what the veil hides, and come over whoever chooses entries.
      inert={isVeiled || isChoosing}
      className={styles.comment}
      style={usePaperStyle()}
      {...useCommentTaps(comment)}
    >
      <Veil>
        <CommentText text={comment.comment} />
        <DiaryCardImages medias={comment.medias} />
      </Veil>
    </section>
  )
}
