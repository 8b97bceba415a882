import { media as mediaAddress } from '#app/bridge/media.ts'
import { thumbnailPathOf } from '#app/widgets/media/thumbnail_path_of.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findThumbnail } from './image_bounds.ts'

/** The small pictures on the page below, from which the large ones come and to which they go back. */
export class GalleryThumbnails {
  readonly #medias: readonly DiaryMedia[]
  readonly #room: HTMLElement
  /** Its place is empty while the large one is away from it. */
  #lifted: HTMLImageElement | undefined

  constructor(medias: readonly DiaryMedia[], room: HTMLElement) {
    this.#medias = medias
    this.#room = room
  }

  /** Nothing for a picture that can't be seen there. */
  at(index: number): HTMLImageElement | undefined {
    const media = this.#medias[index]
    if (!media) return undefined
    const path = thumbnailPathOf(media)
    if (this.#lifted && mediaAddress.isOf(this.#lifted.src, path)) return this.#lifted
    return findThumbnail(path, this.#room)
  }

  lift(index: number): void {
    const picture = this.at(index)
    if (picture === this.#lifted) return
    this.putBack()
    this.#lifted = picture
    if (picture) picture.style.visibility = 'hidden'
  }

  putBack(): void {
    if (this.#lifted) this.#lifted.style.visibility = ''
    this.#lifted = undefined
  }
}
