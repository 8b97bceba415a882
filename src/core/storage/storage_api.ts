import type { StorageUse, WorkFolder } from '#common/files/storage_use.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The room that the diary takes. */
export interface StorageApi {
  measure(): Promise<StorageUse>
  clear(folder: WorkFolder): Promise<void>
  /**
   * A file that `measure` names among the others, and that can go. What `unsaved` names stays: the texts that the page
   * keeps of what the diary doesn't have yet.
   */
  clearOther(name: string, unsaved: readonly string[]): Promise<void>
  /**
   * Files beside the diary's photos that nothing needs any more, the newest first. They come as media, so that they can be
   * looked at.
   */
  unusedFiles(unsaved: readonly string[]): Promise<DiaryMedia[]>
  /** Deletes those of them that are still unused. */
  deleteUnused(unsaved: readonly string[], paths: readonly string[]): Promise<void>
  /** Deletes what entries had that are deleted for good, and what was taken out of others. */
  deleteNoUsedImage(unsaved: readonly string[]): Promise<void>
}
