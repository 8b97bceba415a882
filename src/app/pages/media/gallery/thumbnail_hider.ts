import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { thumbnailPathOf } from '#app/widgets/media/thumbnail_path_of.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findThumbnail } from './image_bounds.ts'

/**
 * Finds the thumbnails on the page below the gallery, and hides the one whose picture is open. So the picture seems to grow out
 * of its thumbnail when the gallery opens, and to return there when it closes.
 */
export class ThumbnailHider {
  readonly #medias: readonly DiaryMedia[]
  readonly #gallery: HTMLElement
  /** Thumbnail of the picture that the gallery shows. It is hidden until the gallery shows another picture or closes. */
  #hidden: HTMLImageElement | undefined

  constructor(medias: readonly DiaryMedia[], gallery: HTMLElement) {
    this.#medias = medias
    this.#gallery = gallery
  }

  /** Returns a picture's thumbnail on the page below the gallery, or undefined if no thumbnail is visible. */
  at(index: number): HTMLImageElement | undefined {
    const media = this.#medias[index]
    if (!media) return undefined
    const path = thumbnailPathOf(media)
    if (this.#hidden && mediaAddress.isUrlOf(this.#hidden.src, path)) return this.#hidden
    return findThumbnail(path, this.#gallery)
  }

  hide(index: number): void {
    const picture = this.at(index)
    if (picture === this.#hidden) return
    this.restore()
    this.#hidden = picture
    if (picture) picture.style.visibility = 'hidden'
  }

  restore(): void {
    if (this.#hidden) this.#hidden.style.visibility = ''
    this.#hidden = undefined
  }
}
