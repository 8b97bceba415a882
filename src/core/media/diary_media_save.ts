import { basename, extname, join } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyInto } from '#core/files/media_exporter.ts'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { isCopyOf } from './is_copy_of.ts'

/** Takes what was picked, shot or recorded into the diary's own image folder. */
export class DiaryMediaSave {
  readonly #thisDevice: ThisDevice
  readonly #allowed: AllowedPaths
  readonly #newFileNames: NewFileNames
  readonly #db: () => AppDb

  constructor(thisDevice: ThisDevice, allowed: AllowedPaths, newFileNames: NewFileNames, db: () => AppDb) {
    this.#thisDevice = thisDevice
    this.#allowed = allowed
    this.#newFileNames = newFileNames
    this.#db = db
  }

  async saveToLocal(media: DiaryMedia, time: Millis): Promise<DiaryMedia> {
    const name =
      media.extraInfo?.name || this.#newFileNames.generateMediaFileName(time, extname(slashed(media.path)))
    const path = await this.#copy(media, media.path, name)
    if (path === media.path) return media
    const thumbnailPath = await this.#copyThumbnail(media, time)
    const saved = { ...media, path, thumbnailPath, thumbnailData: null }
    if (media.extraInfo?.isInDiary) this.#makeFindable(saved)
    return saved
  }

  /**
   * Somebody may cut it out of the text before any save has it, and put it into another entry: there it is found by its
   * row. Until a save says that it is in the text, it counts as taken out.
   */
  #makeFindable(media: DiaryMedia): void {
    const time = now()
    const row = DiaryMedia.toData({ ...media, deleted: true, createTime: time, updateTime: time })
    const db = this.#db()
    db.transactionWithoutFsync(() => db.insertIfMissing(diaryMediaTable, row))
  }

  /** The still picture of a video, or the motion of a live photo. */
  async #copyThumbnail(media: DiaryMedia, time: Millis): Promise<string | null> {
    const { mediaType, thumbnailPath } = media
    if (!thumbnailPath || (mediaType !== 'video' && mediaType !== 'livePhoto')) return thumbnailPath
    try {
      return await this.#copy(
        media,
        thumbnailPath,
        this.#newFileNames.generateMediaFileName(time, fileNameOf(thumbnailPath)),
      )
    } catch (error) {
      // A video can be seen without its still picture, a live photo not without its motion.
      if (mediaType === 'video' && (error as NodeJS.ErrnoException).code === 'ENOENT') return thumbnailPath
      throw error
    }
  }

  /** Answers the name that the copy has, or the path itself where there is nothing to copy. */
  async #copy(media: DiaryMedia, path: string, name: string): Promise<string> {
    const { imageFolder } = this.#thisDevice
    const file = this.#thisDevice.formatImagePath(path)
    // Only what was picked says by itself where it lies; all other paths are stored ones.
    if (file !== slashed(path)) return path
    try {
      const source = await this.#allowed.resolve(file)
      const known = safeFileName(name)
      // A save that is repeated finds the copy that it has made: the entry's body knows the picture by this name.
      if (this.#isFree(known, media) && (await isCopyOf(source, join(imageFolder, known)))) return known
      return basename(await copyInto(imageFolder, name, source, linkAtomically))
    } catch (error) {
      // The web, and rows of other devices, name files that were never picked here. They show as missing.
      if (error instanceof PathRefused) return path
      throw error
    }
  }

  /** No other entry or comment has a media of this name. */
  #isFree(name: string, { diary, comment }: DiaryMedia): boolean {
    const row = this.#db().row(diaryMediaTable, 'WHERE path = ?', name)
    return !row || (row.diary === diary && row.comment === comment)
  }
}

const slashed = (path: string) => path.replaceAll('\\', '/')
