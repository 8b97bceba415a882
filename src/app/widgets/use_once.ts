import { useRef } from 'react'

/** A second tap, while the first one is still at work, does nothing. */
export function useOnce<Given extends unknown[]>(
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
