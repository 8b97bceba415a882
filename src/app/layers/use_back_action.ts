import { signal } from '@preact/signals-core'
import { useEffect, useEffectEvent } from 'react'

/** Functions that Back calls on the first page, instead of leaving the app. The last one is called first. */
export const backActions = signal<readonly (() => void)[]>([])

/** Calls and removes the function that was added last. Returns false if there is none. */
export function runLatestBackAction(): boolean {
  const latest = backActions.value.at(-1)
  backActions.value = backActions.value.slice(0, -1)
  latest?.()
  return latest !== undefined
}

/** For the first page, which never closes: while `isDone`, Back calls `undo`. Other pages use `usePopGuard`. */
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
