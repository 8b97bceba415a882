import { useWatch } from '#app/providers/provider_scope.tsx'
import { useCard } from '#app/state/entries/card_context.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'

/** Whether the card's entry stays on top of the home list. Nobody else needs to know. */
export function useIsPinned(): boolean {
  const { diary, diariesType } = useCard()
  const isPinned = useWatch(pinDiaryViewModelProvider, ({ diaries }) =>
    diaries.some(({ diaryId }) => diaryId === diary.id),
  )
  return isPinned && diariesType !== 'share'
}
