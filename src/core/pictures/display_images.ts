import { rm } from 'node:fs/promises'
import pLimit from 'p-limit'
import { ImageUtils } from '#common/pictures/image_utils.ts'
import type { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { HeicJpgDisplayCache } from './heic_jpg_display_cache.ts'
import type { ImageCompressHelper } from './image_compress_helper.ts'
import type { Box, IsWanted, Thumbnails } from './thumbnails.ts'

/** As large as the small pictures are that phones put into a HEIC file. */
const glimpseSide = 320

/** A photo that neither a browser nor this machine can read. */
export class NotShowable extends Error {
  override readonly name = 'NotShowable'
}

/** Chooses the file that the page gets for a picture: one that it can read, and hardly larger than it is drawn. */
export class DisplayImages {
  readonly #settings: KeyValueStore
  readonly #copies: ImageCompressHelper
  readonly #heic: HeicJpgDisplayCache
  readonly #stills: Thumbnails
  /** More of them would hold up the photos that are still to come. */
  readonly #behind = pLimit(1)

  constructor(
    settings: KeyValueStore,
    copies: ImageCompressHelper,
    heic: HeicJpgDisplayCache,
    stills: Thumbnails,
  ) {
    this.#settings = settings
    this.#copies = copies
    this.#heic = heic
    this.#stills = stills
  }

  /** Nobody waits for the smaller copy of a new photo: until it is there, the photo itself is shown. */
  expect(path: string): void {
    if (this.#usesCopies) this.#behind(() => this.#copies.compressImage(path)).catch(() => {})
  }

  /** Pictures are about to be deleted for good: whatever was made of them goes along. */
  async forget(pictures: readonly string[]): Promise<void> {
    const made = pictures.flatMap((picture) => [
      this.#copies.copyOf(picture) ?? [],
      ...this.#heic.known(picture),
    ])
    await this.#stills.forget([...pictures, ...made.flat()])
    await Promise.all(made.flat().map((file) => rm(file, { force: true })))
  }

  /** `isBest` never goes through a compressed copy. */
  async fileFor(picture: string, box: Box, isBest: boolean, isWanted?: IsWanted): Promise<string> {
    if (ImageUtils.isHeicOrHeif(picture)) {
      const small = Math.max(box.width, box.height) <= glimpseSide && (await this.#heic.glimpse(picture))
      if (small) return this.#stills.fileFor(small, box, isWanted)
      const jpeg = await this.#heic.resolve(picture)
      if (jpeg === picture) throw new NotShowable()
      return this.#stills.fileFor(jpeg, box, isWanted)
    }
    const copy = !isBest && this.#usesCopies && this.#copies.copyOf(picture)
    const still = copy && (await this.#stills.fileFor(copy, box, isWanted))
    // The copy itself comes back where it is smaller than the room.
    return still && still !== copy ? still : this.#stills.fileFor(picture, box, isWanted)
  }

  get #usesCopies(): boolean {
    return this.#settings.record('diary_preference')?.useCompressImage ?? true
  }
}
