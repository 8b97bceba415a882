import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_place.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { isSealed } from './is_sealed.ts'
import type { CardAction } from './menu/card_action.ts'
import { editEntry } from './menu/edit_entry.ts'
import { openCapsuleMenu, openMenu, openTrashMenu } from './menu/open_menu.ts'
import { viewDetails } from './menu/view_details.ts'
import { unlessForAnother } from './own_taps.ts'
import { unlessSealed } from './unless_sealed.ts'
import { useTouchedCard } from './use_touched_card.ts'

/**
 * What a finger does with a card: a tap opens the entry to write, or to read if the person likes that better, and then
 * a second tap means the editor. A long press shows all else.
 */
export function useCardGestures() {
  const touched = useTouchedCard()
  const type = useCard().diariesType
  const opensDetail =
    useWatch(diaryConfigStateProvider, (config) => config.showDiaryDetail || config.simpleDiaryEvent) ||
    type === 'review'

  const doing = (action: CardAction) => () => {
    const card = touched()
    void unlessSealed(card.diary, () => action.run(card))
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
  return type === 'share' ? {} : unlessForAnother(taps)
}
