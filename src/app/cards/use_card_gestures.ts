import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_place.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { S } from '#common/texts/s.ts'
import { isSealed } from './is_sealed.ts'
import type { TouchedCard } from './menu/card_action.ts'
import { editEntry } from './menu/edit_entry.ts'
import { openCapsuleMenu, openMenu, openTrashMenu } from './menu/open_menu.ts'
import { viewDetails } from './menu/view_details.ts'
import { unlessForAnother } from './own_taps.ts'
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

  const write = () => void unlessSealed(touched(), editEntry.run)
  const read = () => void unlessSealed(touched(), viewDetails.run)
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

/** Whoever opens a time capsule before its day may have touched it by mistake. */
async function unlessSealed(card: TouchedCard, open: (card: TouchedCard) => unknown): Promise<void> {
  const mayWait = isSealed(card.diary)
    ? await NavigationHelper.showWarn({
        title: S.warmTipKindTitle,
        content: S.timeCapsuleOpenHint,
        confirm: S.pressedByMistake,
        cancel: S.view,
      })
    : false
  if (mayWait === false) await open(card)
}
