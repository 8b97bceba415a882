import { existsSync, statSync } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { basename, dirname, extname, join } from 'node:path'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import { S } from '#common/texts/s.ts'
import type { ErrorLog } from '#core/errors/error_log.ts'
import type { DataFolders } from '#core/files/data_folders.ts'
import type { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { compressPicture } from './compress_picture.ts'
import { markFailure } from './write_failure_marker.ts'

/**
 * Keeps a compressed copy of each large photo in the cache, under the photo's own name. Thumbnails are made from this copy,
 * which is many times faster.
 */
export class ImageCompressHelper {
  readonly #folders: DataFolders
  readonly #files: StoredPathResolver
  readonly #errorLog: ErrorLog
  readonly #running = new Map<string, Promise<void>>()

  constructor(folders: DataFolders, files: StoredPathResolver, errorLog: ErrorLog) {
    this.#folders = folders
    this.#files = files
    this.#errorLog = errorLog
  }

  /**
   * Returns the file to show for a stored picture: its compressed copy, which is created if it is missing, or the picture
   * itself. Returns an empty text if the picture doesn't exist.
   */
  async compressImage(path: string): Promise<string> {
    if (needsNoCopy(path)) return path
    const source = await this.#files.find(path)
    if (source === undefined) return ''
    if (!this.#mayHaveCopy(source) || existsSync(this.#failureMarker(source))) return source
    if (!this.copyOf(source)) {
      const run = this.#running.get(source) ?? this.#compress(source)
      this.#running.set(source, run)
      await run.finally(() => this.#running.delete(source))
    }
    return this.copyOf(source) ?? source
  }

  /** Whether the picture has a compressed copy or needs none. */
  isCompressImageExists(path: string): boolean {
    return needsNoCopy(path) || existsSync(this.#copyPath(path))
  }

  /** Returns the compressed copy of a picture, if it exists. */
  copyOf(source: string): string | undefined {
    const copy = this.#copyPath(source)
    const found = this.#mayHaveCopy(source) && statSync(copy, { throwIfNoEntry: false })
    return found && found.size > 0 ? copy : undefined
  }

  /** Only pictures in the image folder have compressed copies, because a picture in another folder may have the same name. */
  #mayHaveCopy(source: string): boolean {
    return dirname(source) === this.#folders.imageFolder
  }

  async #compress(source: string): Promise<void> {
    const copy = this.#copyPath(source)
    await mkdir(dirname(copy), { recursive: true })
    try {
      if (await compressPicture(source, copy, 'webp')) return
    } catch (error) {
      this.#errorLog.log(S.saveFailed((error as Error).message))
    }
    // A power cut may have left an empty copy, which other code would take for a picture.
    await rm(copy, { force: true })
    // The marker prevents another attempt to compress this picture. From now on the picture itself is shown.
    await markFailure(this.#failureMarker(source))
  }

  #copyPath(path: string): string {
    return this.#folders.formatCompressCacheImage(basename(path))
  }

  #failureMarker(path: string): string {
    return join(this.#folders.compressCacheImageDir, 'CompressFailed', `${basename(path)}.failed`)
  }
}

const needsNoCopy = (path: string) =>
  path === '' || ImageUtils.isNetworkImage(path) || /gif/i.test(extname(path))
