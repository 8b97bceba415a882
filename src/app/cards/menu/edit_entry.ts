import { PencilSimpleIcon } from '@phosphor-icons/react/PencilSimple'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DiaryDraftHelper } from '#app/state/editing/legacy_draft.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'

export const editEntry: CardAction = {
  icon: PencilSimpleIcon,
  title: () => S.edit,
  async run({ diary }) {
    if (!DiaryDraftHelper.get()) return NavigationHelper.openEditor({ diary })
    // An earlier app version has left an unsaved entry. The user must first decide what becomes of it.
    const wantsDraft = await NavigationHelper.showWarn({
      title: S.warmTipKindTitle,
      content: S.draftDetectedContent,
      confirm: S.viewDraft,
      cancel: S.discardDraft,
    })
    if (wantsDraft === null) return null
    // Without an entry, `openEditor` opens a new one that begins with the draft.
    if (wantsDraft) return NavigationHelper.openEditor()
    DiaryDraftHelper.clear()
    return NavigationHelper.openEditor({ diary })
  },
}
