import pLimit, { type LimitFunction } from 'p-limit'
import { useEffect, useState } from 'react'
import { isCoreAvailable } from '#app/bridge/connection.ts'
import { core, onCoreEvent } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { getDomain } from '#common/links/favicon_and_image_urls.ts'
import { S } from '#common/texts/s.ts'

type Failure = 'missing' | 'unreadable' | 'broken' | 'unreachable'

/**
 * Limits how many pictures of each website the core prepares, so that it never begins with most of those that the user scrolls
 * past. Each website has its own limit, so that one that is down doesn't delay the pictures of others.
 */
const websiteLimits = new Map<string, LimitFunction>()

function limitFor(link: string): LimitFunction {
  const website = getDomain(link)
  const limit = websiteLimits.get(website) ?? pLimit(6)
  websiteLimits.set(website, limit)
  return limit
}

const increment = (count: number) => count + 1

/** Whether a URL shows a picture or video from the web. */
export const isFromWeb = (source: string) => isWebLink(source) || mediaUrls.webPictureOf(source) !== undefined

/**
 * Finds out why a picture can't be displayed. Tries again when the reason may be gone: the core can be reached again, a sync
 * has brought the file, or the browser is online. `attempt` must be the React key of the picture's element, so that it loads
 * again. The element may only get its URL when `isAvailable` is true: before, the core still downloads the picture from the web.
 */
export function usePictureFailure(source = '') {
  const [attempt, setAttempt] = useState(0)
  const [failed, setFailed] = useState<{
    readonly source: string
    readonly attempt: number
    readonly why: Failure
  }>()
  const why = failed?.source === source && failed.attempt === attempt ? failed.why : undefined

  // The browser opens only six connections to the core. Slow websites would block them for all other pictures, so a picture from
  // the web is only requested when the core has downloaded it.
  const link = mediaUrls.webPictureOf(source)?.link
  const download = link && `${attempt} ${link}`
  const [finishedDownload, setFinishedDownload] = useState<string>()
  useEffect(() => {
    const picture = mediaUrls.webPictureOf(source)
    if (!picture) return
    let isCurrent = true
    const load = () => core.links.cachePicture(picture.link, picture)
    limitFor(picture.link)(async () => isCurrent && retryCallInBackground(load)).then(
      () => isCurrent && setFinishedDownload(download),
      () => isCurrent && setFailed({ source, attempt, why: 'unreachable' }),
    )
    return () => {
      isCurrent = false
    }
  }, [source, attempt, download])

  // A sync can bring the missing picture at any time after the first request, even before the reason of the failure is known.
  useEffect(
    () =>
      onCoreEvent('mediaArrived', ({ name }) => {
        if (mediaUrls.isUrlOfFileName(source, name)) setAttempt(increment)
      }),
    [source],
  )

  useEffect(() => {
    if (why !== 'unreachable') return
    const tryAgain = () => setAttempt(increment)
    if (isFromWeb(source)) {
      window.addEventListener('online', tryAgain)
      return () => window.removeEventListener('online', tryAgain)
    }
    return isCoreAvailable.subscribe((isConnected) => isConnected && tryAgain())
  }, [why, source])

  return {
    why,
    attempt,
    isAvailable: !link || finishedDownload === download,
    onError: async () => setFailed({ source, attempt, why: await failureOf(source) }),
  }
}

export const failureTexts: Record<Failure, () => string> = {
  missing: () => S.fileNotFoundCheckSync,
  unreadable: () => S.heicNotShown,
  broken: () => S.loadFailed,
  unreachable: () => S.loadFailed,
}

/** Asks the core why a picture can't be displayed, because an image element doesn't tell the reason of its error. */
export async function failureOf(source: string): Promise<Failure> {
  if (isFromWeb(source)) return 'unreachable'
  const answer = await fetch(source, { method: 'HEAD' }).catch(() => undefined)
  // 401: the core has just started and doesn't know this page yet. 423: the diary is locked, so the core doesn't say whether
  // the file exists.
  if (!answer || answer.status === 401 || answer.status === 423) return 'unreachable'
  if (answer.status === 415) return 'unreadable'
  // After a power cut a picture's file can be empty. It counts as missing, since the next sync downloads it again.
  return answer.ok && answer.headers.get('Content-Length') !== '0' ? 'broken' : 'missing'
}
