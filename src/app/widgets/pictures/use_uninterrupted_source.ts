import { useState } from 'react'

/**
 * Returns the source for an image element, and a function to call when it has loaded or failed. A new source has to wait until
 * then: a photo that was just picked gets its final path at the same moment, and an interrupted load shows nothing at all.
 */
export function useUninterruptedSource(wanted: string | undefined): [string | undefined, () => void] {
  const [{ source, isSettled }, set] = useState({ source: wanted, isSettled: false })
  if (source !== wanted && (isSettled || source === undefined)) set({ source: wanted, isSettled: false })
  return [source, () => set({ source, isSettled: true })]
}
