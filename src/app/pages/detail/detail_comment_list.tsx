import { openCommentMenu } from '#app/cards/comments/comment_menu.ts'
import { DiaryCommentView } from '#app/cards/comments/comment_view.tsx'
import { ignoreInnerTaps } from '#app/cards/inner_taps.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { CardContext } from '#app/state/entries/card_context.ts'
import { diaryCardProvider, diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { SegmentedControl } from '#app/widgets/buttons/segmented_control.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import { type NumberedComment, numberComments } from '#common/records/comments/number_comments.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { S } from '#common/texts/s.ts'
import styles from './detail_comment_list.module.css'

/** Lists the comments of an entry, oldest or newest first. */
export function DetailCommentList({ diary }: { readonly diary: Diary }) {
  const { comments } = diary
  const oldestFirst = useWatch(diaryConfigStateProvider, (config) => config.commentOrderByTimeLine)
  const config = useNotifier(diaryConfigStateProvider)
  const cardType = useWatch(diaryCardProvider)
  if (comments.length === 0) return null
  return (
    <section className={styles.comments}>
      <div className={styles.head}>
        {S.totalComment(comments.length)}
        <SegmentedControl
          label={S.commentOrder}
          look="raised"
          segments={[
            { text: S.orderByTimeline, value: true },
            { text: S.orderByReverseTimeline, value: false },
          ]}
          value={oldestFirst}
          onChange={(first) => config.change('commentOrderByTimeLine', first)}
        />
      </div>
      <CardContext value={{ diary, cardType, diariesType: 'detail' }}>
        {numberComments(comments, oldestFirst).map((floor) => (
          <Item key={floor.comment.id} {...floor} />
        ))}
      </CardContext>
    </section>
  )
}

/** A tap outside of the comment's text and media opens the comment's editor. */
function Item(floor: NumberedComment) {
  const { comment } = floor
  const taps = useTaps({
    onTap: () => void NavigationHelper.addOrEditComment(comment.diary, comment),
    onLongPress: () => void openCommentMenu(comment),
  })
  return (
    <div className={styles.item} {...ignoreInnerTaps(taps)}>
      <DiaryCommentView {...floor} />
    </div>
  )
}
