import { join } from 'node:path'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { now } from '#common/time/clock.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { SarnicLivePhoto } from './photo_with_embedded_video.ts'

interface Parts {
  readonly allowed: AllowedPaths
  readonly files: StoredPathResolver
  readonly paths: PathHelper
}

/** Splits a live photo into a photo and a video, as the diary stores them. Returns an ordinary photo unchanged. */
export async function splitLivePhoto({ allowed, paths }: Parts, media: DiaryMedia): Promise<DiaryMedia> {
  const folder = await paths.freshPickedDir()
  const videoPath = join(folder, 'video.mp4')
  const source = await allowed.resolve(media.path)
  const info = await SarnicLivePhoto.decodeLivePhoto(source, {
    imgPath: join(folder, 'img.jpg'),
    videoPath,
  })
  if (info.type === 0 && info.version === 0) return media
  const livePhoto = { ...media, mediaType: 'livePhoto', thumbnailPath: videoPath } as const
  return withChangedExtraInfo(livePhoto, {
    livePhotoType: info.type,
    livePhotoVersion: info.version,
    livePhotoVideoOffset: info.videoOffset,
    livePhotoVideoPresentationTimestampUs: info.videoPresentationTimestampUs,
    livePhotoIsMotionPhotoVersion: info.isMotionPhotoVersion,
  })
}

/** Joins the photo and the video of a live photo into one file. See `MediaApi.mergeLivePhoto`. */
export async function mergeLivePhoto(
  { files, paths }: Parts,
  { path, thumbnailPath, extraInfo }: DiaryMedia,
): Promise<string | null> {
  const time = extraInfo?.livePhotoVideoPresentationTimestampUs ?? 0
  if (!thumbnailPath || time < 0) return null
  const outPath = join(await paths.freshPickedDir(), `livephoto_${now()}.jpeg`)
  try {
    const imgPath = await files.resolve(path)
    // The app can't add a video to a HEIC file. But the stored HEIC file still contains its video.
    if (ImageUtils.isHeicOrHeif(imgPath))
      return (await SarnicLivePhoto.isLivePhotoFile(imgPath)) ? imgPath : null
    const videoPath = await files.resolve(thumbnailPath)
    await SarnicLivePhoto.mergeLivePhoto({ imgPath, videoPath }, time, outPath)
    return outPath
  } catch {
    return null
  }
}
