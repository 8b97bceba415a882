import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { CardAction, TouchedCard } from './card_action.ts'
import { DiaryPieceOpView } from './diary_piece_op_view.tsx'

/** Shows what can be done with an entry, and does what the person chooses. */
export async function openMenu(card: TouchedCard): Promise<void> {
  const action = await NavigationHelper.showBottomDialog<CardAction>(<DiaryPieceOpView card={card} />, {
    pageName: 'DairyPieceOp',
    haptic: false,
    showDragHandle: true,
  })
  await action?.run(card)
}
