import type { ReadonlySignal } from '@preact/signals-core'
import { useCallback, useSyncExternalStore } from 'react'

/** Draws the view again whenever the signal changes. */
export function useSignal<Value>(signal: ReadonlySignal<Value>): Value {
  const subscribe = useCallback((redraw: () => void) => signal.subscribe(redraw), [signal])
  return useSyncExternalStore(subscribe, () => signal.value)
}
