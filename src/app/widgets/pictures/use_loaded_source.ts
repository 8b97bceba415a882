import { useState } from 'react'

/**
 * The source for an image element. While one picture is on its way the next has to wait: a photo that was just picked
 * gets its place in the diary in the same moment, and a load that is broken off shows nothing at all.
 */
export function useLoadedSource(wanted: string | undefined): [string | undefined, () => void] {
  const [{ source, isThere }, set] = useState({ source: wanted, isThere: false })
  if (source !== wanted && (isThere || source === undefined)) set({ source: wanted, isThere: false })
  return [source, () => set({ source, isThere: true })]
}
