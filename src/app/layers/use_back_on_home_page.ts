import { signal } from '@preact/signals-core'
import { useEffect, useEffectEvent } from 'react'

/** Functions that the Back button calls on the first page, instead of leaving the app. The last one is called first. */
export const homeBackActions = signal<readonly (() => void)[]>([])

/**
 * Calls and removes the last function that was registered for the Back button on the first page. Returns false if there is
 * none.
 */
export function runLatestHomeBackAction(): boolean {
  const latest = homeBackActions.value.at(-1)
  homeBackActions.value = homeBackActions.value.slice(0, -1)
  latest?.()
  return latest !== undefined
}

/**
 * While `isDone` is true, the Back button calls `undo`. Only for the first page, which never closes: other pages use
 * `usePopGuard`.
 */
export function useBackOnHomePage(isDone: boolean, undo: () => void): void {
  const undoNow = useEffectEvent(undo)
  useEffect(() => {
    if (!isDone) return
    const step = () => undoNow()
    homeBackActions.value = [...homeBackActions.value, step]
    return () => {
      homeBackActions.value = homeBackActions.value.filter((other) => other !== step)
    }
  }, [isDone])
}
