import { signal } from '@preact/signals-core'
import { useEffect, useEffectEvent } from 'react'

/** What Back undoes on the first page before it leaves the diary, the latest first. */
export const undoneByBack = signal<readonly (() => void)[]>([])

/** Answers whether there was anything. */
export function undoLatest(): boolean {
  const latest = undoneByBack.value.at(-1)
  undoneByBack.value = undoneByBack.value.slice(0, -1)
  latest?.()
  return latest !== undefined
}

/** For the first page, which never closes: while `isDone`, Back calls `undo`. Other pages have `usePopGuard`. */
export function useUndoneByBack(isDone: boolean, undo: () => void): void {
  const undoNow = useEffectEvent(undo)
  useEffect(() => {
    if (!isDone) return
    const step = () => undoNow()
    undoneByBack.value = [...undoneByBack.value, step]
    return () => {
      undoneByBack.value = undoneByBack.value.filter((other) => other !== step)
    }
  }, [isDone])
}
