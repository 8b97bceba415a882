import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { useTaps } from '#app/widgets/use_taps.ts'
import { confirmOpeningTimeCapsule } from './confirm_opening_time_capsule.ts'
import { ignoreInnerTaps } from './inner_taps.ts'
import { isSealedTimeCapsule } from './is_sealed_time_capsule.ts'
import { type CardAction, useCardActionTarget } from './menu/card_action.ts'
import { editEntry, openDetailPage } from './menu/entry_actions.ts'
import { openDeletedEntryMenu, openEntryMenu, openTimeCapsuleMenu } from './menu/open_entry_menu.ts'

/**
 * Returns the handlers for gestures on a card. A tap opens the entry in the editor, or on its page if the user prefers to read;
 * then a double tap opens the editor. A long press opens the menu.
 */
export function useCardGestures() {
  const getTarget = useCardActionTarget()
  const type = useCard().diariesType
  const opensDetail =
    useWatch(diaryConfigStateProvider, (config) => config.showDiaryDetail || config.simpleDiaryEvent) ||
    type === 'review'

  const runAction = (action: CardAction) => () => {
    const card = getTarget()
    void confirmOpeningTimeCapsule(card.diary, () => action.run(card))
  }
  const write = runAction(editEntry)
  const read = runAction(openDetailPage)
  const openTrashOptions = () => void openDeletedEntryMenu(getTarget())
  const openOptions = () => {
    const card = getTarget()
    void (isSealedTimeCapsule(card.diary) ? openTimeCapsuleMenu(card) : openEntryMenu(card))
  }
  const taps = useTaps(
    type === 'trash'
      ? { onTap: openTrashOptions, onLongPress: openTrashOptions }
      : {
          onTap: opensDetail ? read : write,
          onDoubleTap: opensDetail ? write : undefined,
          onLongPress: openOptions,
        },
  )
  return type === 'share' ? {} : ignoreInnerTaps(taps)
}
