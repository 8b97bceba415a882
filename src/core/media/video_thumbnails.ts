import { existsSync } from 'node:fs'
import { basename, join } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { isVideo } from '#core/db/media/media_conditions.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyInto } from '#core/files/media_exporter.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import type { StoredFiles } from '#core/files/stored_files.ts'
import { isCopyOf } from './is_copy_of.ts'
import type { RepairedThumbnails } from './media_api.ts'
import { detectExtension } from './repair/detect_extension.ts'

/**
 * Earlier versions stored where a film's still lay on the device that made it, in whatever folder that was. Such a path
 * leads nowhere on any other one. Here each still comes to lie beside the pictures, and is known by its name alone.
 */
export class VideoThumbnails {
  readonly #thisDevice: ThisDevice
  readonly #files: StoredFiles
  readonly #db: () => AppDb

  constructor(thisDevice: ThisDevice, files: StoredFiles, db: () => AppDb) {
    this.#thisDevice = thisDevice
    this.#files = files
    this.#db = db
  }

  async repair(): Promise<RepairedThumbnails> {
    const films = this.#db().rows(
      diaryMediaTable,
      `WHERE deleted = 0 AND ${isVideo} AND thumbnail_path GLOB '*[/\\]*' AND thumbnail_path NOT GLOB 'http*://*'`,
    )
    const withoutStill: string[] = []
    let found = 0
    for (const { path, thumbnailPath } of films) {
      const name = await this.#bring(thumbnailPath ?? '')
      if (name) {
        this.#store(path, name)
        found++
      } else if (await this.#files.find(path)) withoutStill.push(path)
    }
    return { found, withoutStill }
  }

  /** The films that never had one. */
  async missing(): Promise<string[]> {
    const films = this.#db().rows(
      diaryMediaTable,
      `WHERE deleted = 0 AND ${isVideo} AND thumbnail_path IS NULL`,
    )
    const found = await Promise.all(films.map(({ path }) => this.#files.find(path)))
    return films.filter((_, index) => found[index]).map(({ path }) => path)
  }

  /** Takes a still that has just been made. */
  async give(film: string, still: string): Promise<void> {
    const name = await this.#bring(still)
    if (name) this.#store(film, name)
  }

  /** The name that the still has in the image folder; nothing when it lies nowhere. */
  async #bring(still: string): Promise<string | undefined> {
    const { imageFolder } = this.#thisDevice
    const name = safeFileName(fileNameOf(still))
    const known = join(imageFolder, name)
    const found = await this.#files.find(still)
    // Rows of other devices may name any file here, and what lies among the pictures goes out with the next sync.
    const source = found && detectExtension(found) ? found : undefined
    // Another film's may have the same name.
    if (source ? await isCopyOf(source, known) : existsSync(known)) return name
    return source && basename(await copyInto(imageFolder, name, source, linkAtomically))
  }

  /**
   * A film that was deleted meanwhile keeps the time of its deletion, by which it comes back. For other devices this is
   * just later than what they know, so that whatever a person has changed there since wins.
   */
  #store(film: string, thumbnailPath: string): void {
    const db = this.#db()
    const row = db.row(diaryMediaTable, 'WHERE path = ? AND deleted = 0', film)
    if (!row) return
    const updateTime = (row.updateTime + db.timeStep) as Millis
    db.update(diaryMediaTable, { thumbnailPath, updateTime }, 'path = ?', film)
  }
}
