import { useRef } from 'react'

/** A second tap, while the first one is still at work, does nothing. */
export function useOnce(work: () => Promise<unknown>): () => void {
  const isBusy = useRef(false)
  return async () => {
    if (isBusy.current) return
    isBusy.current = true
    await work().finally(() => {
      isBusy.current = false
    })
  }
}
