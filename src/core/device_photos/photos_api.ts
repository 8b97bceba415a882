import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { DeviceAlbumPhoto, LatestPhotoInfo } from '#common/records/media/latest_photo_info.ts'

/** The photos in this device's album folder, which don't belong to the diary. */
export interface PhotosApi {
  /** Returns the ten newest photos, newest first. Photos that can't be shown are left out. */
  getLatestPhotos(): Promise<LatestPhotoInfo[]>
  /** Returns all photos of the album, newest first. */
  getAlbum(): Promise<DeviceAlbumPhoto[]>
  /**
   * Copies photos of the album and returns media for the copies, in the same order. Photos that no longer exist are left out.
   */
  takePhotos(paths: readonly string[]): Promise<DiaryMedia[]>
}
