import { existsSync, statSync } from 'node:fs'
import { mkdir, rm } from 'node:fs/promises'
import { basename, dirname, extname, join } from 'node:path'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import { S } from '#common/texts/s.ts'
import type { ThisDevice } from '#core/device/this_device.ts'
import type { ErrorReports } from '#core/errors/error_reports.ts'
import type { StoredFiles } from '#core/files/stored_files.ts'
import { compressPicture } from './compress_picture.ts'
import { markFailure } from './mark_failure.ts'

/**
 * Keeps a smaller copy of each large photo of the diary: whatever is drawn of it is made from that, many times faster.
 * The copy lies in the cache under the photo's own name.
 */
export class ImageCompressHelper {
  readonly #thisDevice: ThisDevice
  readonly #files: StoredFiles
  readonly #bugs: ErrorReports
  readonly #running = new Map<string, Promise<void>>()

  constructor(thisDevice: ThisDevice, files: StoredFiles, bugs: ErrorReports) {
    this.#thisDevice = thisDevice
    this.#files = files
    this.#bugs = bugs
  }

  /** The file to show for a stored picture: its copy, made now if need be, or itself; nothing for a missing one. */
  async compressImage(path: string): Promise<string> {
    if (isShownAsItIs(path)) return path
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

  /** Whether there is nothing left to do for this picture's display. */
  isCompressImageExists(path: string): boolean {
    return isShownAsItIs(path) || existsSync(this.#copyPath(path))
  }

  /** The copy of the picture in that file, if it has been made. */
  copyOf(source: string): string | undefined {
    const copy = this.#copyPath(source)
    const found = this.#mayHaveCopy(source) && statSync(copy, { throwIfNoEntry: false })
    return found && found.size > 0 ? copy : undefined
  }

  /** Pictures of other folders could have the same name as one of an entry. */
  #mayHaveCopy(source: string): boolean {
    return dirname(source) === this.#thisDevice.imageFolder
  }

  async #compress(source: string): Promise<void> {
    const copy = this.#copyPath(source)
    await mkdir(dirname(copy), { recursive: true })
    try {
      if (await compressPicture(source, copy, 'webp')) return
    } catch (error) {
      this.#bugs.log(S.saveFailed((error as Error).message))
    }
    // An empty one, as a power cut leaves it, would be taken for a picture by others.
    await rm(copy, { force: true })
    // The picture itself is shown from now on.
    await markFailure(this.#failureMarker(source))
  }

  #copyPath(path: string): string {
    return this.#thisDevice.formatCompressCacheImage(basename(path))
  }

  #failureMarker(path: string): string {
    return join(this.#thisDevice.compressCacheImageDir, 'CompressFailed', `${basename(path)}.failed`)
  }
}

const isShownAsItIs = (path: string) =>
  path === '' || ImageUtils.isNetworkImage(path) || /gif/i.test(extname(path))
