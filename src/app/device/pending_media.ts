import { WorkForNextPage } from '#app/bridge/work_for_next_page.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'

const handoverTime = 50
const pending = new Set<Promise<unknown>>()

/** Kind of the `WorkForNextPage` by which the next page learns that chosen files were lost. */
export const lostMediaReportKind = 'chosen'

/**
 * Keeps count of the media that the user has chosen and that are still being uploaded or copied. If that fails, a toast says
 * so, and the result is empty.
 */
export async function trackPendingMedia(load: () => Promise<DiaryMedia[]>): Promise<DiaryMedia[]> {
  const loading = load()
  pending.add(loading)
  try {
    return await loading
  } catch (error) {
    ToastHelper.showToast(S.loadFailedWithError(localizedErrorText(error)))
    return []
  } finally {
    pending.delete(loading)
  }
}

/**
 * Like `trackPendingMedia`, for media that are lost if the page ends before they are uploaded or copied. The next page then
 * tells the user.
 */
export async function trackMediaAndReportLoss(load: () => Promise<DiaryMedia[]>): Promise<DiaryMedia[]> {
  const work = new WorkForNextPage(lostMediaReportKind)
  work.store('')
  return trackPendingMedia(load).finally(() => work.end())
}

/** Whether media that the user has chosen are still being uploaded or copied. */
export const hasPendingMedia = (): boolean => pending.size > 0

/** Waits until no chosen media are being uploaded or copied any more. */
export async function untilMediaArrived(): Promise<void> {
  while (pending.size > 0) {
    await Promise.allSettled(pending)
    await sleep(handoverTime)
  }
}
