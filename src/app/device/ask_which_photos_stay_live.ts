import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/**
 * Asks which of the added photos with a video should be live photos. They are part of the entry already, so they stay in it
 * even if the page closes first.
 */
export async function askWhichPhotosStayLive(added: readonly DiaryMedia[]): Promise<void> {
  const photos = added.filter(({ extraInfo }) => extraInfo?.isPotentialLivePhoto)
  if (photos.length === 0) return
  const confirmed = (await NavigationHelper.confirmLivePhotos(photos)) ?? photos
  AppGlobalRef.ref.notifier(diaryEditInfoProvider).storeLivePhotoChoice(confirmed)
}
