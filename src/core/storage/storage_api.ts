import type { StorageUse, TemporaryFolder } from '#common/files/storage_use.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Measures the disk space that the app uses, and deletes files that aren't needed. */
export interface StorageApi {
  measure(): Promise<StorageUse>
  clear(folder: TemporaryFolder): Promise<void>
  /**
   * Deletes one of the files and folders that `measure` has returned as `others`, if it may be deleted. Files that occur in
   * `unsaved` are kept: these are texts that the page hasn't saved yet.
   */
  clearOther(name: string, unsaved: readonly string[]): Promise<void>
  /**
   * Returns files in the image folder that nothing needs any more, newest first. They are returned as media, so that the page
   * can show them.
   */
  unusedFiles(unsaved: readonly string[]): Promise<DiaryMedia[]>
  /** Deletes the files with these paths if they are still unused. */
  deleteUnused(unsaved: readonly string[], paths: readonly string[]): Promise<void>
  /** Deletes the media of entries that were deleted for good, and media that were removed from other entries. */
  deleteNoUsedImage(unsaved: readonly string[]): Promise<void>
}
