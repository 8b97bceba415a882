import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCellProvider } from '#app/state/entries/list_providers.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'

/** Whether the card's entry stays on top of the home list. */
export function useIsPinned(): boolean {
  const id = useWatch(diaryCellProvider, (diary) => diary.id)
  return useWatch(pinDiaryViewModelProvider, ({ diaries }) => diaries.some(({ diaryId }) => diaryId === id))
}
