import type { ReadonlySignal } from '@preact/signals-core'
import { useCallback, useSyncExternalStore } from 'react'

/** Returns the signal's value, and renders the component again when it changes. */
export function useSignal<Value>(signal: ReadonlySignal<Value>): Value {
  const subscribe = useCallback((redraw: () => void) => signal.subscribe(redraw), [signal])
  return useSyncExternalStore(subscribe, () => signal.value)
}
