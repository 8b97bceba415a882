import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryCardTypeProvider, diaryCellProvider } from '#app/state/entries/list_providers.ts'

/** Whether an entry is blurred, and nobody looks back at it on purpose. */
export function useIsVeiled(): boolean {
  const isReview = useWatch(diaryCardTypeProvider, (type) => type === 'randomReview')
  return useWatch(diaryCellProvider, (diary) => diary.blur) && !isReview
}
