import { useEffect, useState } from 'react'
import { core } from '#app/bridge/core.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'

/** Whether the person is one of those who look at what others hand in. */
export function useCanReview(): boolean {
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  const [canReview, setCanReview] = useState(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the core knows the person, and who that is may change
  useEffect(() => void core.vomoNetwork.canReview().then(setCanReview, () => {}), [email])
  return canReview
}
