import { existsSync } from 'node:fs'
import { rm, stat } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import { DiaryConfig } from '#common/records/preferences/diary_config.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { replaceFile } from '#core/db/media/replace_file.ts'
import type { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import type { ErrorReports } from '#core/errors/error_reports.ts'
import { linkAtomically } from '#core/files/atomic_files.ts'
import { copyInto } from '#core/files/media_exporter.ts'
import type { PathHelper } from '#core/files/path_helper.ts'
import { compressPicture } from '#core/pictures/compress_picture.ts'
import type { DisplayImages } from '#core/pictures/display_images.ts'
import type { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'

interface Parts {
  readonly bugs: ErrorReports
  readonly db: () => AppDb
  readonly dailyCopy: DailyCopy
  readonly displayImages: DisplayImages
  readonly heic: HeicJpgDisplayCache
  readonly paths: PathHelper
  readonly settings: KeyValueStore
}

/** Names in the image folder, of photos that are to be prepared, and of those in whose place something better stands. */
const [expected, replaced] = ['photos_to_prepare', 'replaced_photos']

/** A photo of an entry or a comment, also of one that lies in the recycle bin and brings home what went in with it. */
const isInUse = `
  SELECT 1 FROM diary_media AS media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(media.diary, ''), remark.diary)
  WHERE media.path = ? AND (media.deleted = 0 OR entry.deleted = 1 AND media.update_time = entry.update_time)`

const inDiary = `
  SELECT media.path FROM json_each(?) AS name CROSS JOIN diary_media AS media ON media.path = name.value
  WHERE media.deleted = 0 ORDER BY name.key`

/**
 * Makes new photos JPEG files, or smaller ones, as the person's settings ask. That takes seconds for each, so they stand
 * in the diary as they were chosen until it is done, if need be after the next start.
 */
export class PhotosToPrepare {
  readonly #parts: Parts
  /** They couldn't be prepared, as on a full disk. The next start tries again. */
  readonly #failed = new Set<string>()
  #working: Promise<void> | undefined
  /** Somebody waits, and hears how many are left. */
  #tell: ((left: number) => void) | undefined

  constructor(parts: Parts) {
    this.#parts = parts
  }

  /** A photo has come into the image folder. Its entry may still have to be saved: `goOn` hears of that. */
  expect(name: string): void {
    if (!this.#isWanted(name)) return void this.#parts.displayImages.expect(name)
    this.#note(expected, [...this.#names(expected), name])
  }

  goOn(): Promise<void> {
    this.#working ??= this.#prepareAll().finally(() => {
      this.#working = undefined
      this.#tell = undefined
    })
    return this.#working
  }

  /** Resolves when all are ready, and tells until then how many are left. */
  untilReady(tell: (left: number) => void): Promise<void> {
    this.#tell = tell
    // The next one may take its time.
    if (this.#working) tell(this.#left().length)
    return this.goOn()
  }

  /**
   * An editor that was open may have known a photo by its old file as long as the last core was there, and the daily copy
   * knows it so until the next one.
   */
  async begin(): Promise<void> {
    const known = this.#parts.dailyCopy.pathsAmong(this.#names(replaced))
    const old = this.#names(replaced).filter(
      (name) => !known.has(name) && !this.#parts.db().get(isInUse, name),
    )
    const files = old.map((name) => join(this.#parts.db().imageFolder, name))
    await this.#parts.displayImages.forget(files)
    await Promise.all(files.map((file) => rm(file, { force: true })))
    this.#note(replaced, [...known])
    const isThere = (name: string) => existsSync(join(this.#parts.db().imageFolder, name))
    this.#note(expected, this.#names(expected).filter(isThere))
    await this.goOn()
  }

  async #prepareAll(): Promise<void> {
    for (let left = this.#left(); left[0] !== undefined; left = this.#left()) {
      const [name] = left
      this.#tell?.(left.length)
      try {
        await this.#prepare(name)
        this.#note(
          expected,
          this.#names(expected).filter((other) => other !== name),
        )
      } catch (error) {
        this.#failed.add(name)
        this.#parts.bugs.report(error, (error as Error).stack)
      }
    }
  }

  async #prepare(name: string): Promise<void> {
    const { db, displayImages } = this.#parts
    const { imageFolder } = db()
    const file = join(imageFolder, name)
    const prepared = await this.#preparedFile(file)
    if (prepared === file) return displayImages.expect(name)
    const copy = await copyInto(imageFolder, `${parse(name).name}.jpg`, prepared, linkAtomically)
    const { size } = await stat(copy)
    // Somebody may have taken the photo off again.
    if (!replaceFile(db(), name, { path: basename(copy), size })) return rm(copy)
    this.#note(replaced, [...this.#names(replaced), name])
    displayImages.expect(basename(copy))
  }

  /** The file itself where it can't be changed, or nothing is won. */
  async #preparedFile(file: string): Promise<string> {
    const { heic, paths } = this.#parts
    const photo = ImageUtils.isHeicOrHeif(file) ? await heic.resolve(file) : file
    if (ImageUtils.isHeicOrHeif(photo) || !this.#config.compressImage) return photo
    const smaller = join(await paths.freshPickedDir(), `${parse(file).name}.jpg`)
    return (await compressPicture(photo, smaller, 'jpeg').catch(() => false)) ? smaller : photo
  }

  #isWanted(name: string): boolean {
    const { compressImage, convertHeicToJpgOnImport } = this.#config
    if (ImageUtils.isHeicOrHeif(name)) return convertHeicToJpgOnImport
    return compressImage && !ImageUtils.isGifPath(name)
  }

  get #config(): DiaryConfig {
    return this.#parts.settings.record('diary_preference') ?? DiaryConfig.of({})
  }

  #left(): readonly string[] {
    const names = this.#names(expected).filter((name) => !this.#failed.has(name))
    // A new diary is made in its person's language, which nobody knows before its first page.
    if (names.length === 0) return []
    const found = this.#parts.db().all<{ path: string }>(inDiary, JSON.stringify(names))
    return found.map(({ path }) => path)
  }

  #names(key: string): readonly string[] {
    const names = this.#parts.settings.get(key)
    return Array.isArray(names) ? names : []
  }

  #note(key: string, names: readonly string[]): void {
    if (names.length > 0) this.#parts.settings.put(key, [...new Set(names)])
    else if (this.#names(key).length > 0) this.#parts.settings.remove(key)
  }
}
