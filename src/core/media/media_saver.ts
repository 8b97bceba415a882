import { basename, extname, join } from 'node:path'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { type AllowedPaths, PathRefused } from '#core/files/allowed_paths.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyIntoFolder } from '#core/files/copy_into_folder.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import type { NewFileNames } from '#core/files/new_file_names.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { isCopyOf } from './is_copy_of.ts'

/** Copies picked, photographed and recorded files into the diary's image folder. */
export class MediaSaver {
  readonly #folders: DataFolders
  readonly #allowed: AllowedPaths
  readonly #newFileNames: NewFileNames
  readonly #db: () => AppDb

  constructor(folders: DataFolders, allowed: AllowedPaths, newFileNames: NewFileNames, db: () => AppDb) {
    this.#folders = folders
    this.#allowed = allowed
    this.#newFileNames = newFileNames
    this.#db = db
  }

  async saveToLocal(media: DiaryMedia, time: Instant): Promise<DiaryMedia> {
    const name =
      media.extraInfo?.name ||
      this.#newFileNames.generateMediaFileName(time, extname(withSlashes(media.path)))
    const path = await this.#copy(media, media.path, name)
    if (path === media.path) return media
    const thumbnailPath = await this.#copyThumbnail(media, time)
    const saved = { ...media, path, thumbnailPath, thumbnailData: null }
    if (media.extraInfo?.isInDiary) this.#addPreliminaryRow(saved)
    return saved
  }

  /**
   * Adds a database row for a picture in a text before the entry is saved. The user may cut the picture out of the text and
   * paste it into another entry, which finds it by this row. The row counts as deleted until an entry with the picture is
   * saved.
   */
  #addPreliminaryRow(media: DiaryMedia): void {
    const time = now()
    const row = DiaryMedia.toData({ ...media, deleted: true, createTime: time, updateTime: time })
    const db = this.#db()
    db.transactionWithoutFsync(() => db.insertIfMissing(diaryMediaTable, row))
  }

  /** Copies the thumbnail of a video, or the video of a live photo, into the image folder. */
  async #copyThumbnail(media: DiaryMedia, time: Instant): Promise<string | null> {
    const { mediaType, thumbnailPath } = media
    if (!thumbnailPath || (mediaType !== 'video' && mediaType !== 'livePhoto')) return thumbnailPath
    try {
      return await this.#copy(
        media,
        thumbnailPath,
        this.#newFileNames.generateMediaFileName(time, fileNameOf(thumbnailPath)),
      )
    } catch (error) {
      // A video can be shown without its thumbnail, but a live photo can't be played without its video.
      if (mediaType === 'video' && (error as NodeJS.ErrnoException).code === 'ENOENT') return thumbnailPath
      throw error
    }
  }

  /**
   * Copies a file into the image folder and returns the name of the copy. Returns `path` itself if there is nothing to copy.
   */
  async #copy(media: DiaryMedia, path: string, name: string): Promise<string> {
    const { imageFolder } = this.#folders
    const file = this.#folders.formatImagePath(path)
    // Only picked files have full paths. A relative path belongs to a media file that is stored already.
    if (file !== withSlashes(path)) return path
    try {
      const source = await this.#allowed.resolve(file)
      const existingName = safeFileName(name)
      // A repeated save must use the copy that the first attempt made, because the text refers to the picture by this name.
      if (this.#isFree(existingName, media) && (await isCopyOf(source, join(imageFolder, existingName))))
        return existingName
      return basename(await copyIntoFolder(imageFolder, name, source, linkAtomically))
    } catch (error) {
      // Web links and rows of other devices can refer to files that were never picked here. They are shown as missing.
      if (error instanceof PathRefused) return path
      throw error
    }
  }

  /** Whether no other entry or comment has a media file of this name. */
  #isFree(name: string, { diary, comment }: DiaryMedia): boolean {
    const row = this.#db().row(diaryMediaTable, 'WHERE path = ?', name)
    return !row || (row.diary === diary && row.comment === comment)
  }
}

const withSlashes = (path: string) => path.replaceAll('\\', '/')
