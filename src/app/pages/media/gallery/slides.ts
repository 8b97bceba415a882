import type { PhotoSwipeEventsMap, SlideData } from 'photoswipe'
import { media as mediaAddress } from '#app/bridge/media.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { GalleryThumbnails } from './gallery_thumbnails.ts'

type Content = PhotoSwipeEventsMap['loadComplete']['content']

/** Pictures are measured by their longer side, since only their shape is known before they are loaded. */
const longSide = 10_000
/** What one picture may take when it is unpacked, at four bytes a pixel. */
const largestPicture = 30 * 1024 ** 2
/** Of a picture whose shape isn't known before it is there. */
const usualRatio = 3 / 4

/** Where each picture comes from, and what shape it has. */
export class Slides {
  readonly #medias: readonly DiaryMedia[]
  readonly #room: HTMLElement
  readonly #small: GalleryThumbnails
  /** Width over height, as the pictures themselves have said. */
  readonly #ratios = new Map<number, number>()

  constructor(medias: readonly DiaryMedia[], room: HTMLElement, small: GalleryThumbnails) {
    this.#medias = medias
    this.#room = room
    this.#small = small
  }

  at(index: number): SlideData {
    const media = this.#medias[index]
    if (!media) return {}
    const alt = DiaryMedia.title(media)
    if (media.mediaType === 'video') return { type: 'film', media, alt }
    const known = this.#ratioOf(index, media)
    const ratio = known ?? usualRatio
    const [width, height] = ratio > 1 ? [longSide, longSide / ratio] : [longSide * ratio, longSide]
    return { ...this.#sources(media, ratio), width, height, isMeasured: known !== undefined, alt }
  }

  /**
   * What was stored of a picture's size may be missing or wrong; the picture itself knows. Answers whether its slide is
   * another one now.
   */
  measure({ element, index, width, height, type }: Content): boolean {
    if (type !== 'image' || !(element instanceof HTMLImageElement) || element.naturalWidth === 0) return false
    const ratio = element.naturalWidth / element.naturalHeight
    if (this.#ratios.has(index) || Math.abs(ratio / (width / height) - 1) < 0.02) return false
    this.#ratios.set(index, ratio)
    return true
  }

  #ratioOf(index: number, { extraInfo }: DiaryMedia): number | undefined {
    const known = this.#ratios.get(index)
    if (known !== undefined) return known
    const small = this.#small.at(index)
    if (small) return small.naturalWidth / small.naturalHeight
    const { width = 0, height = 0 } = extraInfo ?? {}
    return width > 0 && height > 0 ? width / height : undefined
  }

  /** A still that fills the screen, and larger ones for whoever goes nearer. */
  #sources({ path }: DiaryMedia, ratio: number): SlideData {
    if (isWebLink(path)) return { src: path }
    const { clientWidth, clientHeight } = this.#room
    const whole = Math.min(clientWidth, clientHeight * ratio) * window.devicePixelRatio
    const largest = Math.sqrt((largestPicture / 4) * ratio)
    const widths = [whole, whole * 2, largest].filter((width) => width <= largest)
    const address = (width: number) => mediaAddress.stillUrl(path, width, 0)
    return {
      src: address(Math.min(whole, largest)),
      srcset: widths.map((width) => `${address(width)} ${Math.round(width)}w`).join(', '),
    }
  }
}
