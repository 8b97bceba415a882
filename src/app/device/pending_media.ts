import { PageHandover } from '#app/bridge/page_handover.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'

const handingOver = 50
const onTheirWay = new Set<Promise<unknown>>()

/** Under which a page leaves word that something was chosen on it, and hasn't arrived. */
export const pendingMediaKey = 'chosen'

/** Media on their way to whoever asked for them. The person is told when they can't come. */
export async function trackPendingMedia(take: () => Promise<DiaryMedia[]>): Promise<DiaryMedia[]> {
  const taking = take()
  onTheirWay.add(taking)
  try {
    return await taking
  } catch (error) {
    ToastHelper.showToast(S.loadFailedWithError(errorText(error)))
    return []
  } finally {
    onTheirWay.delete(taking)
  }
}

/** The same for what goes with its page: if that ends first, the next one says so. */
export async function trackPendingMediaOfPage(take: () => Promise<DiaryMedia[]>): Promise<DiaryMedia[]> {
  const word = new PageHandover(pendingMediaKey)
  word.keep('')
  return trackPendingMedia(take).finally(() => word.end())
}

/** Something that the person has chosen isn't in the hands of those who asked for it yet. */
export const hasPendingMedia = (): boolean => onTheirWay.size > 0

/** Waits until all that the person has chosen is there. */
export async function untilMediaArrived(): Promise<void> {
  while (onTheirWay.size > 0) {
    await Promise.allSettled(onTheirWay)
    await sleep(handingOver)
  }
}
