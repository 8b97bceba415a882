import { existsSync } from 'node:fs'
import { basename, join } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { isVideo } from '#core/db/media/media_conditions.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyIntoFolder } from '#core/files/copy_into_folder.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { isCopyOf } from '#core/media/is_copy_of.ts'
import type { RepairedThumbnails } from '#core/media/media_api.ts'
import { detectExtension } from './detect_extension.ts'

/**
 * Manages the thumbnails of videos. Earlier app versions stored them in any folder, and their full paths are only valid on the
 * device that made them. This class copies them into the image folder and stores only their names.
 */
export class VideoThumbnailRepair {
  readonly #folders: DataFolders
  readonly #files: StoredPathResolver
  readonly #db: () => AppDb

  constructor(folders: DataFolders, files: StoredPathResolver, db: () => AppDb) {
    this.#folders = folders
    this.#files = files
    this.#db = db
  }

  async repair(): Promise<RepairedThumbnails> {
    const videos = this.#db().rows(
      diaryMediaTable,
      `WHERE deleted = 0 AND ${isVideo} AND thumbnail_path GLOB '*[/\\]*' AND thumbnail_path NOT GLOB 'http*://*'`,
    )
    const withoutThumbnail: string[] = []
    let found = 0
    for (const { path, thumbnailPath } of videos) {
      const name = await this.#copyIntoImageFolder(thumbnailPath ?? '')
      if (name) {
        this.#updateRow(path, name)
        found++
      } else if (await this.#files.find(path)) withoutThumbnail.push(path)
    }
    return { found, withoutThumbnail }
  }

  /** Returns the stored paths of videos on this device that never had a thumbnail. */
  async findMissing(): Promise<string[]> {
    const videos = this.#db().rows(
      diaryMediaTable,
      `WHERE deleted = 0 AND ${isVideo} AND thumbnail_path IS NULL`,
    )
    const found = await Promise.all(videos.map(({ path }) => this.#files.find(path)))
    return videos.filter((_, index) => found[index]).map(({ path }) => path)
  }

  async store(video: string, thumbnail: string): Promise<void> {
    const name = await this.#copyIntoImageFolder(thumbnail)
    if (name) this.#updateRow(video, name)
  }

  /** Copies a thumbnail into the image folder and returns its name there. Returns undefined if it doesn't exist. */
  async #copyIntoImageFolder(thumbnail: string): Promise<string | undefined> {
    const { imageFolder } = this.#folders
    const name = safeFileName(fileNameOf(thumbnail))
    const existing = join(imageFolder, name)
    const found = await this.#files.find(thumbnail)
    // Only a picture may be copied: a row from another device could name any file of this computer, and the next sync uploads
    // everything in the image folder.
    const source = found && detectExtension(found) ? found : undefined
    // The image folder may already have a file of this name: the same thumbnail, or that of another video.
    if (source ? await isCopyOf(source, existing) : existsSync(existing)) return name
    return source && basename(await copyIntoFolder(imageFolder, name, source, linkAtomically))
  }

  /**
   * Writes the name of a thumbnail into the row of its video. Does nothing if the video was deleted meanwhile: the row must
   * keep the time of its deletion, by which it is restored. Otherwise its update time grows only by the smallest step, so that
   * a later change by the user on another device wins.
   */
  #updateRow(video: string, thumbnailPath: string): void {
    const db = this.#db()
    const row = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', video)
    if (!row) return
    const updateTime = (row.updateTime + db.timeStep) as Instant
    db.update(diaryMediaTable, { thumbnailPath, updateTime }, 'path = ?', video)
  }
}
