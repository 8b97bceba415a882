import { existsSync } from 'node:fs'
import { rm, stat } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { replaceMediaFile } from '#core/db/media/replace_media_file.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { ErrorLog } from '#core/errors/error_log.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyIntoFolder } from '#core/files/copy_into_folder.ts'
import { compressPicture } from '#core/pictures/compress_picture.ts'
import type { DisplayFileResolver } from '#core/pictures/display_file_resolver.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'

interface Parts {
  readonly errorLog: ErrorLog
  readonly db: () => AppDb
  readonly dailyCopy: DailyCopy
  readonly displayFiles: DisplayFileResolver
  readonly heic: HeicJpgDisplayCache
  readonly paths: PathHelper
  readonly settings: KeyValueStore
}

/**
 * Keys of two settings that contain file names: photos that must still be processed, and photos that were replaced by a
 * processed file.
 */
const [toPrepareKey, replacedKey] = ['photos_to_prepare', 'replaced_photos']

/**
 * SQL query that finds a photo if it belongs to an entry or a comment. The entry may be in the recycle bin: when it is
 * restored, so are the media that were deleted with it.
 */
const findPhotoInUse = `
  SELECT 1 FROM diary_media AS media
  LEFT JOIN vomo_diary_comment AS comment ON comment.id = media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(media.diary, ''), comment.diary)
  WHERE media.path = ? AND (media.deleted = 0 OR entry.deleted = 1 AND media.update_time = entry.update_time)`

const findSavedPhotos = `
  SELECT media.path FROM json_each(?) AS name CROSS JOIN diary_media AS media ON media.path = name.value
  WHERE media.deleted = 0 ORDER BY name.key`

/**
 * Converts new photos to JPEG, or makes them smaller, if the settings say so. This takes seconds for each photo, so the diary
 * shows the original until then. Unfinished work continues after the next start.
 */
export class NewPhotoConverter {
  readonly #parts: Parts
  /** Photos that couldn't be processed, for example because the disk was full. The next start tries again. */
  readonly #failed = new Set<string>()
  #processing: Promise<void> | undefined
  /** Called with the number of remaining photos while a caller of `untilReady` waits for them. */
  #onProgress: ((left: number) => void) | undefined

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /**
   * Adds a new photo in the image folder to those that must be processed. Its entry may not be saved yet; `processAll` must be
   * called after the save.
   */
  add(name: string): void {
    if (!this.#needsProcessing(name)) return void this.#parts.displayFiles.prepare(name)
    this.#store(toPrepareKey, [...this.#names(toPrepareKey), name])
  }

  processAll(): Promise<void> {
    this.#processing ??= this.#prepareAll().finally(() => {
      this.#processing = undefined
      this.#onProgress = undefined
    })
    return this.#processing
  }

  /**
   * Processes all new photos and resolves when this is done. Until then `onProgress` is called with the number of remaining
   * photos.
   */
  untilReady(onProgress: (left: number) => void): Promise<void> {
    this.#onProgress = onProgress
    // Reports the number of remaining photos at once, because the next photo may take a while.
    if (this.#processing) onProgress(this.#remaining().length)
    return this.processAll()
  }

  /**
   * Called when the core starts. Deletes photos that were replaced by a processed file, unless the daily copy of the database
   * still refers to them. Until the core ended, the editor may have used them. Then continues the unfinished work.
   */
  async resume(): Promise<void> {
    const inDailyCopy = this.#parts.dailyCopy.pathsAmong(this.#names(replacedKey))
    const old = this.#names(replacedKey).filter(
      (name) => !inDailyCopy.has(name) && !this.#parts.db().get(findPhotoInUse, name),
    )
    const files = old.map((name) => join(this.#parts.db().imageFolder, name))
    if (files.length > 0) this.#parts.db().beforeFilesDeleted(files)
    await Promise.all(files.map((file) => rm(file, { force: true })))
    this.#store(replacedKey, [...inDailyCopy])
    const exists = (name: string) => existsSync(join(this.#parts.db().imageFolder, name))
    this.#store(toPrepareKey, this.#names(toPrepareKey).filter(exists))
    await this.processAll()
  }

  async #prepareAll(): Promise<void> {
    for (let left = this.#remaining(); left[0] !== undefined; left = this.#remaining()) {
      const [name] = left
      this.#onProgress?.(left.length)
      try {
        await this.#prepare(name)
        this.#store(
          toPrepareKey,
          this.#names(toPrepareKey).filter((other) => other !== name),
        )
      } catch (error) {
        this.#failed.add(name)
        this.#parts.errorLog.report(error, (error as Error).stack)
      }
    }
  }

  async #prepare(name: string): Promise<void> {
    const { db, displayFiles } = this.#parts
    const { imageFolder } = db()
    const file = join(imageFolder, name)
    const prepared = await this.#preparedFile(file)
    if (prepared === file) return displayFiles.prepare(name)
    const copy = await copyIntoFolder(imageFolder, `${parse(name).name}.jpg`, prepared, linkAtomically)
    const { size } = await stat(copy)
    // If the user has removed the photo meanwhile, its processed copy is deleted.
    if (!replaceMediaFile(db(), name, { path: basename(copy), size })) return rm(copy)
    this.#store(replacedKey, [...this.#names(replacedKey), name])
    displayFiles.prepare(basename(copy))
  }

  /**
   * Returns the processed photo. Returns the file itself if it can't be converted, or if a smaller version saves too little.
   */
  async #preparedFile(file: string): Promise<string> {
    const { heic, paths } = this.#parts
    const photo = ImageUtils.isHeicOrHeif(file) ? await heic.resolve(file) : file
    if (ImageUtils.isHeicOrHeif(photo) || !this.#config.compressImage) return photo
    const smaller = join(await paths.freshPickedDir(), `${parse(file).name}.jpg`)
    return (await compressPicture(photo, smaller, 'jpeg').catch(() => false)) ? smaller : photo
  }

  #needsProcessing(name: string): boolean {
    const { compressImage, convertHeicToJpgOnImport } = this.#config
    if (ImageUtils.isHeicOrHeif(name)) return convertHeicToJpgOnImport
    return compressImage && !ImageUtils.isGifPath(name)
  }

  get #config(): DiaryConfig {
    return this.#parts.settings.record('diary_preference') ?? DiaryConfig.of({})
  }

  #remaining(): readonly string[] {
    const names = this.#names(toPrepareKey).filter((name) => !this.#failed.has(name))
    // On the first start, `db()` would create the database with entries in the user's language, which is unknown until a page
    // connects. So it is only called if photos are waiting.
    if (names.length === 0) return []
    const found = this.#parts.db().all<{ path: string }>(findSavedPhotos, JSON.stringify(names))
    return found.map(({ path }) => path)
  }

  #names(key: string): readonly string[] {
    const names = this.#parts.settings.get(key)
    return Array.isArray(names) ? names : []
  }

  #store(key: string, names: readonly string[]): void {
    if (names.length > 0) this.#parts.settings.put(key, [...new Set(names)])
    else if (this.#names(key).length > 0) this.#parts.settings.remove(key)
  }
}
