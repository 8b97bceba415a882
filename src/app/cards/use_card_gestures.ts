import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { confirmOpenCapsule } from './confirm_open_capsule.ts'
import { isSealed } from './is_sealed.ts'
import type { CardAction } from './menu/card_action.ts'
import { editEntry } from './menu/edit_entry.ts'
import { openCapsuleMenu, openMenu, openTrashMenu } from './menu/open_menu.ts'
import { viewDetails } from './menu/view_details.ts'
import { unlessHandledInside } from './own_taps.ts'
import { useCardTarget } from './use_card_target.ts'

/**
 * What a finger does with a card: a tap opens the entry to write, or to read if the person likes that better, and then
 * a second tap means the editor. A long press shows all else.
 */
export function useCardGestures() {
  const touched = useCardTarget()
  const type = useCard().diariesType
  const opensDetail =
    useWatch(diaryConfigStateProvider, (config) => config.showDiaryDetail || config.simpleDiaryEvent) ||
    type === 'review'

  const doing = (action: CardAction) => () => {
    const card = touched()
    void confirmOpenCapsule(card.diary, () => action.run(card))
  }
  const write = doing(editEntry)
  const read = doing(viewDetails)
  const rescue = () => void openTrashMenu(touched())
  const offer = () => {
    const card = touched()
    void (isSealed(card.diary) ? openCapsuleMenu(card) : openMenu(card))
  }
  const taps = useTaps(
    type === 'trash'
      ? { onTap: rescue, onLongPress: rescue }
      : {
          onTap: opensDetail ? read : write,
          onDoubleTap: opensDetail ? write : undefined,
          onLongPress: offer,
        },
  )
  return type === 'share' ? {} : unlessHandledInside(taps)
}
