import type { ChosenFile } from '#common/files/chosen_file.ts'
import type { ImageRepair } from '#common/jobs/image_repair_job.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { Instant } from '#common/time/instant.ts'

/** Path and size of a stored media file on this device. */
export interface StoredFile {
  readonly path: string
  /** Size of the media file in bytes, or null if the file doesn't exist. */
  readonly size: number | null
}

export interface RepairedThumbnails {
  readonly found: number
  /** Stored paths of videos that need a new thumbnail. */
  readonly withoutThumbnail: readonly string[]
}

export interface MediaApi {
  /** Returns media for the chosen files, in their order. Each gets a unique name under which it will be stored. */
  describe(files: readonly ChosenFile[]): Promise<DiaryMedia[]>
  /** Extracts the video of a live photo, so that it can be played. Returns an ordinary photo unchanged. */
  processAsLivePhoto(media: DiaryMedia): Promise<DiaryMedia>
  /**
   * Returns the path of a single file with the photo and its video, as cameras create it. Null if one of them is missing, or if
   * it is unknown when in the video the picture was taken.
   */
  mergeLivePhoto(media: DiaryMedia): Promise<string | null>
  /**
   * Copies a picked file into the image folder and returns the media as it must be stored. The day of `time` becomes a part of
   * its name. A web link or a stored file is returned unchanged. Repeated calls for the same media and owner create only one
   * copy. Afterwards `NewPhotoConverter` processes the photo, unless the user still has to decide whether it stays a live
   * photo.
   */
  saveToLocal(media: DiaryMedia, time: Instant): Promise<DiaryMedia>
  locate(path: string): Promise<StoredFile>
  /** Finds thumbnails of videos that earlier app versions stored outside the image folder, and copies them there. */
  repairThumbnails(): Promise<RepairedThumbnails>
  /** Returns the stored paths of videos that never had a thumbnail. */
  videosWithoutThumbnail(): Promise<string[]>
  /** Stores the new thumbnail of a video. `thumbnail` is a picked file. */
  storeThumbnail(video: string, thumbnail: string): Promise<void>
  /**
   * Starts a repair of all pictures as a job of the kind `imageRepairJobKind`. `unsaved` contains the texts that the page
   * hasn't saved yet.
   */
  repair(repair: ImageRepair, unsaved: readonly string[]): void
  /** Starts a job of the kind `compressedCopiesJobKind`, which creates compressed copies of all pictures that have none. */
  compressAll(): void
  /**
   * Stores a picked picture as the background of the home page, and returns its path relative to the data root. A web link or a
   * stored picture is returned unchanged.
   */
  saveHomeBackground(path: string): Promise<string>
  /** Stores a chosen photo as the user's avatar, and returns its name in the avatar folder. */
  saveAvatar(path: string): Promise<string>
  /** Deletes an avatar. Does nothing for a picture outside the avatar folder. */
  deleteAvatar(path: string): Promise<void>
}
