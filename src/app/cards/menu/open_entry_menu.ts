import { plainText } from '#app/cards/body/body_text.ts'
import { prepareParticles } from '#app/cards/disintegration/disintegrate.ts'
import { isSealedTimeCapsule } from '#app/cards/is_sealed_time_capsule.ts'
import { availableActions } from '#app/widgets/dialogs/menu_action.ts'
import { showActionSheet } from '#app/widgets/sheets/action_sheet.tsx'
import type { CardAction, CardActionTarget } from './card_action.ts'
import {
  addComment,
  copyEntryAsTemplateLink,
  copyText,
  deleteForever,
  deleteTimeCapsule,
  editEntry,
  moveEntryToTrash,
  openDetailPage,
  pinEntry,
  reburyTimeCapsule,
  restoreEntry,
  saveEntryFiles,
  shareEntry,
  startMultiSelect,
  toggleBlur,
} from './entry_actions.ts'

const entryActions = [
  [copyText, copyEntryAsTemplateLink],
  [reburyTimeCapsule, openDetailPage, toggleBlur, addComment, startMultiSelect, editEntry, pinEntry],
  [shareEntry, saveEntryFiles],
  [moveEntryToTrash],
]

/** Opens the menu of an entry and runs the chosen action. */
export const openEntryMenu = (card: CardActionTarget) => openActions(card, entryActions)

/** Opens the menu of a sealed time capsule, which can only be deleted. */
export const openTimeCapsuleMenu = (card: CardActionTarget) => openActions(card, [[deleteTimeCapsule]])

/** Opens the menu of an entry in the recycle bin, which can only be restored or deleted for good. */
export const openDeletedEntryMenu = (card: CardActionTarget) =>
  openActions(card, [[restoreEntry], [deleteForever]])

function openActions(card: CardActionTarget, sections: readonly (readonly CardAction[])[]): Promise<void> {
  const { diary } = card
  void prepareParticles(diary.id)
  return showActionSheet({
    // The menu doesn't show the text of a blurred entry or a sealed time capsule, because the card hides it too.
    words: diary.blur || isSealedTimeCapsule(diary) ? '' : plainText(diary.event),
    sections: availableActions(card, sections),
    pageName: 'DairyPieceOp',
  })
}
