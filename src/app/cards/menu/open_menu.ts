import { plainText } from '#app/cards/body/long_body.ts'
import { prepareParticles } from '#app/cards/dust/disintegrate.ts'
import { isSealed } from '#app/cards/is_sealed.ts'
import { actionsOn } from '#app/widgets/dialogs/action.ts'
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

const all = [
  [copyText, copyAsTemplate],
  [rebury, viewDetails, blur, comment, multiSelect, editEntry, pinEntry],
  [share, saveFiles],
  [deleteEntry],
]

/** Shows what can be done with an entry, and does what the person chooses. */
export const openMenu = (card: CardTarget) => offer(card, all)

/** A sealed time capsule can only be thrown away. */
export const openCapsuleMenu = (card: CardTarget) => offer(card, [[deleteCapsule]])

/** In the recycle bin an entry can only leave it, one way or the other. */
export const openTrashMenu = (card: CardTarget) => offer(card, [[restore], [deleteForever]])

function offer(card: CardTarget, sections: readonly (readonly CardAction[])[]): Promise<void> {
  const { diary } = card
  void prepareParticles(diary.id)
  return offerActions({
    // What the card hides, its menu doesn't tell.
    words: diary.blur || isSealed(diary) ? '' : plainText(diary.event),
    sections: actionsOn(card, sections),
    pageName: 'DairyPieceOp',
  })
}
