import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diariesTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import type { TouchedCard } from './menu/card_action.ts'

/** Answers what a finger has met, as it is at that moment. */
export function useTouchedCard(): () => TouchedCard {
  const scope = useContainer()
  return () => {
    const diary = scope.read(diaryCellProvider)
    return {
      diary,
      type: scope.read(diariesTypeProvider),
      isPinned: scope.notifier(pinDiaryViewModelProvider).isPinned(diary.id),
      ref: AppGlobalRef.ref,
    }
  }
}
