import { useState } from 'react'

/**
 * Returns the URL for an image element, and a function to call when the element has loaded or failed. A new URL has to wait
 * until then, because an interrupted load shows nothing at all: a photo that was just picked gets its final path while it is
 * still loading.
 */
export function useNextSourceAfterCurrentLoad(wanted: string | undefined): [string | undefined, () => void] {
  const [{ source, isSettled }, set] = useState({ source: wanted, isSettled: false })
  if (source !== wanted && (isSettled || source === undefined)) set({ source: wanted, isSettled: false })
  return [source, () => set({ source, isSettled: true })]
}
