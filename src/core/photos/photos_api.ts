import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { AlbumPhoto, LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'

/** The photos of this device that don't belong to the diary: those in the album folder. */
export interface PhotosApi {
  /** The ten newest, the latest first. What can't be shown is left out. */
  getLatestPhotos(): Promise<LatestPhotoInfo[]>
  /** All photos of the album, the newest first. */
  getAlbum(): Promise<AlbumPhoto[]>
  /** Makes media of some of them, in this order, by copies that the diary may change. What has gone is left out. */
  takePhotos(paths: readonly string[]): Promise<DiaryMedia[]>
}
