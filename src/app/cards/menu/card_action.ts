import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import type { MenuAction } from '#app/widgets/dialogs/menu_action.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'

/** The card on which an action runs. */
export interface CardActionTarget {
  readonly diary: Diary
  readonly type: DiariesType
  readonly isPinned: boolean
  /** The provider container of the whole app, because an action may take longer than the card exists. */
  readonly ref: ProviderContainer
}

export type CardAction = MenuAction<CardActionTarget>

/** Returns a function that describes the card for menu actions, as the card is at the moment of the call. */
export function useCardActionTarget(): () => CardActionTarget {
  const { diary, diariesType: type } = useCard()
  const pins = useNotifier(pinDiaryViewModelProvider)
  return () => ({ diary, type, isPinned: pins.isPinned(diary.id), ref: AppGlobalRef.ref })
}
