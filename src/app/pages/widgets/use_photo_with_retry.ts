import { useEffect, useState } from 'react'
import { aMinute } from '#common/time/durations.ts'

/**
 * Returns a photo's address, or an empty string while the photo can't be loaded. For example, this device may not have the
 * photo yet after the first sync. Loading is tried again every minute.
 */
export function usePhotoWithRetry(address: string) {
  const [missing, setMissing] = useState<string>()
  useEffect(() => {
    if (missing === undefined) return
    const retryTimer = setTimeout(() => setMissing(undefined), aMinute)
    return () => clearTimeout(retryTimer)
  }, [missing])
  return { photo: address === missing ? '' : address, onError: () => setMissing(address) }
}
