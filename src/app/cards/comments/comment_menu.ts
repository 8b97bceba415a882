import { CopyIcon } from '@phosphor-icons/react/Copy'
import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { deleteComment } from '#app/state/comments/save_comment.ts'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import type { Comment } from '#common/records/comments/comment.ts'
import { S } from '#common/texts/s.ts'

/** Opens the menu of a comment and runs the chosen action. */
export function openCommentMenu(comment: Comment): Promise<void> {
  const { comment: text, diary } = comment
  const copy = { title: S.copyToClipboard, icon: CopyIcon, run: () => ClipboardHelper.copy(text) }
  const edit = {
    title: S.edit,
    icon: PencilSimpleIcon,
    run: () => NavigationHelper.addOrEditComment(diary, comment),
  }
  const remove = {
    title: S.delete,
    subtitle: S.deleteCommentWarn,
    icon: TrashIcon,
    isDestructive: true,
    run: () => confirmAndDelete(comment),
  }
  return showActionSheet({
    words: text,
    sections: [text === '' ? [edit] : [copy, edit], [remove]],
    pageName: 'CommentOpView',
  })
}

async function confirmAndDelete(comment: Comment): Promise<void> {
  if (!(await NavigationHelper.showWarn({ title: S.deleteCommentConfirm, confirm: S.delete }))) return
  await deleteOrToast(() => deleteComment(comment))
}
