import { useRef } from 'react'

/**
 * Returns a function that calls `work`. While an earlier call is still running, further calls do nothing, for example after a
 * second tap.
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
