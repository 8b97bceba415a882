import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { S } from '#common/texts/s.ts'
import { VideoThumbnailHelper } from './video_thumbnail_helper.ts'

const isDoneKey = 'legacy_video_thumbnail_path_repair_v1'

let runningRepair: Promise<string> | undefined

/**
 * Restores lost thumbnails of videos from earlier app versions. This runs once on each device. `again` repeats it after a
 * snapshot has added other entries.
 */
export async function repairVideoThumbnails({ again = false } = {}): Promise<void> {
  // `repair` sets the key to true once it has restored the thumbnails. If it fails, the next start of the app tries again.
  if (again) void KVHelper.put(isDoneKey, false)
  else if (KVHelper.get(isDoneKey) === true) return
  await repair().catch((error) => BugHelper.report(error))
}

/** Restores lost video thumbnails while the user waits. A toast shows the result. */
export async function repairThumbnailsNow(): Promise<void> {
  await withLoadingCover(S.repairLegacyVideoThumbnailInProgress, () =>
    repair().then(ToastHelper.showToast, (error) => {
      BugHelper.report(error)
      ToastHelper.showToast(S.repairLegacyVideoThumbnailFailed(localizedErrorText(error)))
    }),
  )
}

/** Creates thumbnails for all videos that never had one. */
export async function makeMissingThumbnails(): Promise<void> {
  await withLoadingCover(S.generateThumbnailInProgress, async () => {
    try {
      const videos = await core.media.videosWithoutThumbnail()
      await createThumbnails(videos)
      ToastHelper.showToast(videos.length === 0 ? S.noVideoNeedsThumbnail : S.generateThumbnailSuccess)
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.generateThumbnailFailed(localizedErrorText(error)))
    }
  })
}

/** Repairs lost thumbnails, but runs only one repair at a time. Returns a text that says what was done. */
function repair(): Promise<string> {
  runningRepair ??= (async () => {
    const { found, withoutThumbnail } = await core.media.repairThumbnails()
    const created = await createThumbnails(withoutThumbnail)
    void KVHelper.put(isDoneKey, true)
    return S.repairLegacyVideoThumbnailSuccess(found + created, found, created)
  })().finally(() => {
    runningRepair = undefined
  })
  return runningRepair
}

/** Creates thumbnails for these videos and returns how many were created. Browsers can't read every kind of video. */
async function createThumbnails(videos: readonly string[]): Promise<number> {
  let created = 0
  for (const video of videos) {
    const thumbnail = await VideoThumbnailHelper.getThumbnail(mediaUrls.url(video), fileNameOf(video))
    if (!thumbnail) continue
    await core.media.storeThumbnail(video, thumbnail)
    created++
  }
  return created
}
