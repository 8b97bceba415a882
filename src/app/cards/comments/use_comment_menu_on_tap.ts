import { handlesOwnTaps, ignoreInnerTaps } from '#app/cards/inner_taps.ts'
import { useCard } from '#app/state/entries/card_context.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import { openCommentMenu } from './comment_menu.ts'

/** Returns the handlers for taps on a comment. They open the comment's menu instead of the entry. */
export function useCommentMenuOnTap(comment: Comment) {
  const isShared = useCard().diariesType === 'share'
  const open = () => void openCommentMenu(comment)
  const taps = useTaps({ onTap: open, onLongPress: open })
  return isShared ? {} : { ...handlesOwnTaps, ...ignoreInnerTaps(taps) }
}
