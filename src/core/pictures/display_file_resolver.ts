import { rm } from 'node:fs/promises'
import pLimit from 'p-limit'
import { ImageUtils } from '#common/pictures/image_kind_by_path.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { ImageCompressHelper } from './compressed_copy_cache.ts'
import type { HeicJpgDisplayCache } from './heic_jpg_display_cache.ts'
import type { Box, IsWanted, Thumbnails } from './thumbnails.ts'

/** Size in px of the previews that phones store in a HEIC file. */
const previewSize = 320

/** Thrown for a photo that neither the browser nor this computer can read. */
export class NotShowable extends Error {
  override readonly name = 'NotShowable'
}

/**
 * Chooses the file that the page gets for a picture: one that browsers can read, and that is hardly larger than it is shown.
 */
export class DisplayFileResolver {
  readonly #settings: KeyValueStore
  readonly #copies: ImageCompressHelper
  readonly #heic: HeicJpgDisplayCache
  readonly #thumbnails: Thumbnails
  /** Compressed copies of new photos are created one at a time, so that they don't delay photos that are still being added. */
  readonly #backgroundLimit = pLimit(1)

  constructor(
    settings: KeyValueStore,
    copies: ImageCompressHelper,
    heic: HeicJpgDisplayCache,
    thumbnails: Thumbnails,
  ) {
    this.#settings = settings
    this.#copies = copies
    this.#heic = heic
    this.#thumbnails = thumbnails
  }

  /** Creates the compressed copy of a new photo in the background. Until it exists, the photo itself is shown. */
  prepare(path: string): void {
    if (this.#usesCopies) this.#backgroundLimit(() => this.#copies.compressImage(path)).catch(() => {})
  }

  /**
   * Deletes the compressed copies, converted JPEGs and thumbnails of these pictures. Must run before the pictures are deleted.
   */
  async deleteDerivedFiles(pictures: readonly string[]): Promise<void> {
    const derivedFiles = pictures.flatMap((picture) => [
      this.#copies.copyOf(picture) ?? [],
      ...this.#heic.cachedFiles(picture),
    ])
    await this.#thumbnails.deleteThumbnailsOf([...pictures, ...derivedFiles.flat()])
    await Promise.all(derivedFiles.flat().map((file) => rm(file, { force: true })))
  }

  /** Returns the file to show for a picture. With `isBest` it is never made from a compressed copy. */
  async fileFor(picture: string, box: Box, isBest: boolean, isWanted?: IsWanted): Promise<string> {
    if (ImageUtils.isHeicOrHeif(picture)) {
      const preview =
        Math.max(box.width, box.height) <= previewSize && (await this.#heic.findPreview(picture))
      if (preview) return this.#thumbnails.fileFor(preview, box, isWanted)
      const jpeg = await this.#heic.resolve(picture)
      if (jpeg === picture) throw new NotShowable()
      return this.#thumbnails.fileFor(jpeg, box, isWanted)
    }
    const copy = !isBest && this.#usesCopies && this.#copies.copyOf(picture)
    const thumbnail = copy && (await this.#thumbnails.fileFor(copy, box, isWanted))
    // If the compressed copy is too small for the box, no thumbnail of it is made. Then the original picture is used.
    return thumbnail && thumbnail !== copy ? thumbnail : this.#thumbnails.fileFor(picture, box, isWanted)
  }

  get #usesCopies(): boolean {
    return this.#settings.record('diary_preference')?.useCompressImage ?? true
  }
}
