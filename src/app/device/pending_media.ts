import { ResumableWork } from '#app/bridge/resumable_work.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'

const handoverTime = 50
const pending = new Set<Promise<unknown>>()

/** Kind of the `ResumableWork` by which the next page learns that chosen files were lost. */
export const lostMediaWorkKind = 'chosen'

/** Keeps count of media that the user has chosen and that haven't arrived yet. If they can't be added, a toast says so. */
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

/** Like `trackPendingMedia`, for media that are lost if the page ends first. The next page then tells the user. */
export async function trackMediaLostWithPage(load: () => Promise<DiaryMedia[]>): Promise<DiaryMedia[]> {
  const work = new ResumableWork(lostMediaWorkKind)
  work.store('')
  return trackPendingMedia(load).finally(() => work.end())
}

/** Whether media that the user has chosen haven't arrived yet. */
export const hasPendingMedia = (): boolean => pending.size > 0

/** Waits until all media that the user has chosen have arrived. */
export async function untilMediaArrived(): Promise<void> {
  while (pending.size > 0) {
    await Promise.allSettled(pending)
    await sleep(handoverTime)
  }
}
