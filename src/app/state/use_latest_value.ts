import { useState } from 'react'
import type { AsyncValue } from '#app/providers/async_value.ts'
import type { Provider } from '#app/providers/provider.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'

/** For a page on which one turns from one question to the next: the last answer stays until the new one is there. */
export function useLatestValue<T>(provider: Provider<AsyncValue<T>>): AsyncValue<T> {
  const answer = useWatch(provider)
  const { value } = answer
  const [last, keep] = useState(value)
  if (value !== undefined && value !== last) keep(() => value)
  return answer.status === 'loading' && value === undefined ? { ...answer, value: last } : answer
}
