import { signal } from '@preact/signals-core'
import { useEffect, useEffectEvent } from 'react'

/** Functions that the Back button calls on the first page, instead of leaving the app. The last one is called first. */
export const backActions = signal<readonly (() => void)[]>([])

/**
 * Calls and removes the last function that was registered for the Back button on the first page. Returns false if there is
 * none.
 */
export function runLatestBackAction(): boolean {
  const latest = backActions.value.at(-1)
  backActions.value = backActions.value.slice(0, -1)
  latest?.()
  return latest !== undefined
}

/**
 * While `isDone` is true, the Back button calls `undo`. Only for the first page, which never closes: other pages use
 * `usePopGuard`.
 */
export function useBackAction(isDone: boolean, undo: () => void): void {
  const undoNow = useEffectEvent(undo)
  useEffect(() => {
    if (!isDone) return
    const step = () => undoNow()
    backActions.value = [...backActions.value, step]
    return () => {
      backActions.value = backActions.value.filter((other) => other !== step)
    }
  }, [isDone])
}
