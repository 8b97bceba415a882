import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { blur } from './blur.ts'
import type { CardAction, TouchedCard } from './card_action.ts'
import { copyAsTemplate } from './copy_as_template.ts'
import { copyText } from './copy_text.ts'
import { deleteCapsule } from './delete_capsule.ts'
import { deleteEntry } from './delete_entry.ts'
import { deleteForever } from './delete_forever.ts'
import { DiaryPieceOpView } from './diary_piece_op_view.tsx'
import { edit } from './edit.ts'
import { pin } from './pin.ts'
import { rebury } from './rebury.ts'
import { restore } from './restore.ts'
import { saveFiles } from './save_files.ts'
import { viewDetails } from './view_details.ts'

const all = [[copyText, copyAsTemplate], [rebury, viewDetails, blur, edit, pin], [saveFiles], [deleteEntry]]

/** Shows what can be done with an entry, and does what the person chooses. */
export const openMenu = (card: TouchedCard) => offer(card, all)

/** A sealed time capsule can only be thrown away. */
export const openCapsuleMenu = (card: TouchedCard) => offer(card, [[deleteCapsule]])

/** In the recycle bin an entry can only leave it, one way or the other. */
export const openTrashMenu = (card: TouchedCard) => offer(card, [[restore], [deleteForever]])

async function offer(card: TouchedCard, sections: readonly (readonly CardAction[])[]): Promise<void> {
  const action = await NavigationHelper.showBottomDialog<CardAction>(
    <DiaryPieceOpView card={card} sections={sections} />,
    { pageName: 'DairyPieceOp', haptic: false, showDragHandle: true },
  )
  await action?.run(card)
}
