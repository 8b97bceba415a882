import { useState } from 'react'
import type { AsyncValue } from '#app/providers/async_value.ts'
import type { Provider } from '#app/providers/provider.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'

/**
 * Like `useWatch`, but keeps the last value while the next one is loading. For pages on which the user switches between values.
 */
export function useWatchKeepingPrevious<T>(provider: Provider<AsyncValue<T>>): AsyncValue<T> {
  const current = useWatch(provider)
  const { value } = current
  const [last, setLast] = useState(value)
  if (value !== undefined && value !== last) setLast(() => value)
  return current.status === 'loading' && value === undefined ? { ...current, value: last } : current
}
