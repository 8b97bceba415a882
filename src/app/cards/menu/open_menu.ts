import { plainText } from '#app/cards/body/long_body.ts'
import { prepareParticles } from '#app/cards/dust/disintegrate.ts'
import { isSealed } from '#app/cards/is_sealed.ts'
import { availableActions } from '#app/widgets/dialogs/action.ts'
import { offerActions } from '#app/widgets/dialogs/action_sheet.tsx'
import { blur } from './blur.ts'
import type { CardAction, CardTarget } from './card_action.ts'
import { comment } from './comment.ts'
import { copyAsTemplate } from './copy_as_template.ts'
import { copyText } from './copy_text.ts'
import { deleteCapsule } from './delete_capsule.ts'
import { deleteEntry } from './delete_entry.ts'
import { deleteForever } from './delete_forever.ts'
import { editEntry } from './edit_entry.ts'
import { multiSelect } from './multi_select.ts'
import { pinEntry } from './pin_entry.ts'
import { rebury } from './rebury.ts'
import { restore } from './restore.ts'
import { saveFiles } from './save_files.ts'
import { share } from './share.ts'
import { viewDetails } from './view_details.ts'

const entryActions = [
  [copyText, copyAsTemplate],
  [rebury, viewDetails, blur, comment, multiSelect, editEntry, pinEntry],
  [share, saveFiles],
  [deleteEntry],
]

/** Opens the menu of an entry and runs the chosen action. */
export const openMenu = (card: CardTarget) => openActions(card, entryActions)

/** A sealed time capsule can only be deleted. */
export const openCapsuleMenu = (card: CardTarget) => openActions(card, [[deleteCapsule]])

/** An entry in the recycle bin can only be restored or deleted for good. */
export const openTrashMenu = (card: CardTarget) => openActions(card, [[restore], [deleteForever]])

function openActions(card: CardTarget, sections: readonly (readonly CardAction[])[]): Promise<void> {
  const { diary } = card
  void prepareParticles(diary.id)
  return offerActions({
    // The menu must not show what the card hides.
    words: diary.blur || isSealed(diary) ? '' : plainText(diary.event),
    sections: availableActions(card, sections),
    pageName: 'DairyPieceOp',
  })
}
