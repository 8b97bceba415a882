import type { StorageUse, WorkFolder } from '#common/files/storage_use.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The room that the diary takes. */
export interface StorageApi {
  measure(): Promise<StorageUse>
  clear(folder: WorkFolder): Promise<void>
  /** One of those that `measure` names among the others. */
  clearOther(name: string): Promise<void>
  /**
   * Files beside the diary's photos that no entry and no comment has, also none in the recycle bin, the newest first. They
   * come as media, so that they can be looked at.
   */
  unusedFiles(): Promise<DiaryMedia[]>
  /** Deletes those of them that are still unused. */
  deleteUnused(paths: readonly string[]): Promise<void>
  /** Deletes what entries had that are deleted for good, and what was taken out of others. */
  deleteNoUsedImage(): Promise<void>
}
