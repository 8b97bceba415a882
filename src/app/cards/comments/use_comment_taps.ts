import { ownTaps, unlessForAnother } from '#app/cards/own_taps.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diariesTypeProvider } from '#app/state/entries/list_providers.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import type { Comment } from '#common/records/comments/comment.ts'
import { openCommentMenu } from './comment_menu.ts'

/** A tap on a comment means the comment, and not the card that it stands on. */
export function useCommentTaps(comment: Comment) {
  const isShared = useWatch(diariesTypeProvider) === 'share'
  const open = () => void openCommentMenu(comment)
  const taps = useTaps({ onTap: open, onLongPress: open })
  return isShared ? {} : { ...ownTaps, ...unlessForAnother(taps) }
}
