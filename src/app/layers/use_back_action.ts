import { signal } from '@preact/signals-core'
import { useEffect, useEffectEvent } from 'react'

/** What Back undoes on the first page before it leaves the diary, the latest first. */
export const backActions = signal<readonly (() => void)[]>([])

/** Answers whether there was anything. */
export function runLatestBackAction(): boolean {
  const latest = backActions.value.at(-1)
  backActions.value = backActions.value.slice(0, -1)
  latest?.()
  return latest !== undefined
}

/** For the first page, which never closes: while `isDone`, Back calls `undo`. Other pages have `usePopGuard`. */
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
