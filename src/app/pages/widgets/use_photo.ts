import { useEffect, useState } from 'react'
import { aMinute } from '#common/time/durations.ts'

/**
 * A photograph that this device may not have yet, as after the first sync: then its address is the empty text, and a little
 * later it is looked for again.
 */
export function usePhoto(address: string) {
  const [missing, setMissing] = useState<string>()
  useEffect(() => {
    if (missing === undefined) return
    const again = setTimeout(() => setMissing(undefined), aMinute)
    return () => clearTimeout(again)
  }, [missing])
  return { photo: address === missing ? '' : address, onError: () => setMissing(address) }
}
