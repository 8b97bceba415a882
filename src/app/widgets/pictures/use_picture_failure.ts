import { useEffect, useState } from 'react'
import { isAnswered } from '#app/bridge/connection.ts'
import { onCoreEvent } from '#app/bridge/core.ts'
import { media } from '#app/bridge/media.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { S } from '#common/texts/s.ts'

type Failure = 'missing' | 'unreadable' | 'broken' | 'unreachable'

/**
 * Finds out why a picture can't be seen, and tries again when what can bring it is there: the open diary, a sync that has
 * its file, or the net.
 */
export function usePictureFailure(source = '') {
  const [failed, setFailed] = useState<{ readonly source: string; readonly why: Failure }>()
  const why = failed?.source === source ? failed.why : undefined

  useEffect(() => {
    if (why === undefined) return
    const tryAgain = () => setFailed(undefined)
    if (why !== 'unreachable') {
      return onCoreEvent('mediaArrived', ({ name }) => media.isNamed(source, name) && tryAgain())
    }
    if (isWebLink(source)) {
      window.addEventListener('online', tryAgain)
      return () => window.removeEventListener('online', tryAgain)
    }
    return isAnswered.subscribe((isThere) => isThere && tryAgain())
  }, [why, source])

  return {
    why,
    onError: async () => setFailed({ source, why: await failureOf(source) }),
  }
}

export const failureTexts: Record<Failure, () => string> = {
  missing: () => S.fileNotFoundCheckSync,
  unreadable: () => S.heicNotShown,
  broken: () => S.loadFailed,
  unreachable: () => S.loadFailed,
}

/** An image element doesn't say what was wrong. */
export async function failureOf(source: string): Promise<Failure> {
  if (isWebLink(source)) return 'unreachable'
  const answer = await fetch(source, { method: 'HEAD' }).catch(() => undefined)
  // A core that has just started doesn't know this page yet, and a locked one tells nobody whether the file is there.
  if (!answer || answer.status === 401 || answer.status === 423) return 'unreachable'
  if (answer.status === 415) return 'unreadable'
  // A power cut may leave a name without content, which the sync brings again.
  return answer.ok && answer.headers.get('Content-Length') !== '0' ? 'broken' : 'missing'
}
