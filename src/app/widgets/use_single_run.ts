import { useRef } from 'react'

/**
 * Returns a function that does `work`. Calls are ignored while an earlier one is still running, for example after a second tap.
 */
export function useSingleRun<Args extends unknown[]>(
  work: (...args: Args) => Promise<unknown>,
): (...args: Args) => void {
  const isBusy = useRef(false)
  return async (...args) => {
    if (isBusy.current) return
    isBusy.current = true
    await work(...args).finally(() => {
      isBusy.current = false
    })
  }
}
