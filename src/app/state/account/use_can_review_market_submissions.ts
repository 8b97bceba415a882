import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'

export function useCanReviewMarketSubmissions(): boolean {
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  const [canReview, setCanReview] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the core knows who is signed in, which can change
  useEffect(() => void core.vomoNetwork.canReview().then(setCanReview, () => {}), [email])
  return canReview
}
