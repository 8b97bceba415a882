import { useRef } from 'react'

/** Begins a work that is still under way no second time: a tap meanwhile does nothing. */
export function useSingleRun<Given extends unknown[]>(
  work: (...given: Given) => Promise<unknown>,
): (...given: Given) => void {
  const isBusy = useRef(false)
  return async (...given) => {
    if (isBusy.current) return
    isBusy.current = true
    await work(...given).finally(() => {
      isBusy.current = false
    })
  }
}
