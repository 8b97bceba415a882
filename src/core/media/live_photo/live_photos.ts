/*
 * Moves a live photo between two shapes: a single file with picture and video, and a diary record
 * whose `path` names the photo and whose `thumbnailPath` names the video. `process` produces the
 * record and keeps the video's details as extra info. `merge` reads both paths and the timestamp
 * back from such a record to get a single file again.
 */
import { join } from 'node:path'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { withMediaExtra } from '#common/records/media/with_media_extra.ts'
import { now } from '#common/time/clock.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { SarnicLivePhoto } from './live_photo_file_codec.ts'

interface Parts {
  readonly allowed: AllowedPaths
  readonly files: StoredPathResolver
  readonly paths: PathHelper
}

/** Splits live photos into a photo and a video, as the diary stores them, and joins them again. */
export class LivePhotos {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /**
   * The media comes back as it was only if type and version are both 0. Otherwise the result keeps
   * its original `path` and gains the path of the extracted video, so it doesn't mention
   * `img.jpg`.
   */
  async process(media: DiaryMedia): Promise<DiaryMedia> {
    const folder = await this.#parts.paths.freshPickedDir()
    const videoPath = join(folder, 'video.mp4')
    const source = await this.#parts.allowed.resolve(media.path)
    const info = await SarnicLivePhoto.decodeLivePhoto(source, {
      imgPath: join(folder, 'img.jpg'),
      videoPath,
    })
    if (info.type === 0 && info.version === 0) return media
    const livePhoto = { ...media, mediaType: 'livePhoto', thumbnailPath: videoPath } as const
    return withMediaExtra(livePhoto, {
      livePhotoType: info.type,
      livePhotoVersion: info.version,
      livePhotoVideoOffset: info.videoOffset,
      livePhotoVideoPresentationTimestampUs: info.videoPresentationTimestampUs,
      livePhotoIsMotionPhotoVersion: info.isMotionPhotoVersion,
    })
  }

  /**
   * A missing timestamp counts as 0 and is accepted, whereas a negative one gives null, as does a
   * missing video path.
   */
  async merge({ path, thumbnailPath, extraInfo }: DiaryMedia): Promise<string | null> {
    const time = extraInfo?.livePhotoVideoPresentationTimestampUs ?? 0
    if (!thumbnailPath || time < 0) return null
    const { files, paths } = this.#parts
    const outPath = join(await paths.freshPickedDir(), `livephoto_${now()}.jpeg`)
    // A path that can't be resolved or a merge that fails ends as null. The folder is requested
    // before this block, so a failure there rejects the promise instead.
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
}
