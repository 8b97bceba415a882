import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { CardAction } from './card_action.ts'
import { moveEntryToTrash } from './move_entry_to_trash.ts'

/** Deletes a sealed time capsule. Asks for confirmation first, because the user can't see what is in it. */
export const deleteTimeCapsule: CardAction = {
  ...moveEntryToTrash,
  runsBeforeClosing: undefined,
  async run(card) {
    const isSure = await NavigationHelper.showWarn({
      title: S.warmTipKindTitle,
      content: S.timeCapsuleDeleteConfirm,
      confirm: S.delete,
      cancel: S.cancel,
    })
    if (isSure) await moveEntryToTrash.run(card)
  },
}
