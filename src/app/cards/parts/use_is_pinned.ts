import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'

/** Whether the card's entry is pinned to the top of the home list. A shared picture doesn't show that. */
export function useIsPinned(): boolean {
  const { diary, diariesType } = useCard()
  const isPinned = useWatch(pinDiaryViewModelProvider, ({ diaries }) =>
    diaries.some(({ diaryId }) => diaryId === diary.id),
  )
  return isPinned && diariesType !== 'share'
}
