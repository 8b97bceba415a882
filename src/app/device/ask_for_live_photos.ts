import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Photos that carry a film stand in the entry already, whatever becomes of the page: this asks which of them move. */
export async function askForLivePhotos(added: readonly DiaryMedia[]): Promise<void> {
  const photos = added.filter(({ extraInfo }) => extraInfo?.isPotentialLivePhoto)
  if (photos.length === 0) return
  const told = (await NavigationHelper.confirmLivePhotos(photos)) ?? photos
  AppGlobalRef.ref.notifier(diaryEditInfoProvider).tellWhichMove(told)
}
