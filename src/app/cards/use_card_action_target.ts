import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { useNotifier } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import type { CardActionTarget } from './menu/card_action.ts'

/** Returns a function that describes the card for menu actions, as the card is at the moment of the call. */
export function useCardActionTarget(): () => CardActionTarget {
  const { diary, diariesType: type } = useCard()
  const pins = useNotifier(pinDiaryViewModelProvider)
  return () => ({ diary, type, isPinned: pins.isPinned(diary.id), ref: AppGlobalRef.ref })
}
