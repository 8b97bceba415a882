import type { PhotoSwipeEventsMap, SlideData } from 'photoswipe'
import { mediaUrls as mediaAddress } from '#app/bridge/media_urls.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { ThumbnailHider } from './thumbnail_hider.ts'

type Content = PhotoSwipeEventsMap['loadComplete']['content']

/**
 * Length that PhotoSwipe is told for the longer side of every picture. Before a picture is loaded, only its aspect ratio is
 * known.
 */
const longerSide = 10_000
/** Maximum size in bytes of a decoded picture in memory, at 4 bytes per pixel. */
const maxPictureBytes = 30 * 1024 ** 2
/** Width divided by height that is assumed for a picture of unknown size until it is loaded. */
const defaultRatio = 3 / 4

/** Tells the PhotoSwipe gallery the address and the aspect ratio of each picture. */
export class PhotoSwipeDataSource {
  readonly #medias: readonly DiaryMedia[]
  readonly #gallery: HTMLElement
  readonly #thumbnails: ThumbnailHider
  /** Width divided by height of loaded pictures whose stored size was missing or wrong. */
  readonly #ratios = new Map<number, number>()

  constructor(medias: readonly DiaryMedia[], gallery: HTMLElement, thumbnails: ThumbnailHider) {
    this.#medias = medias
    this.#gallery = gallery
    this.#thumbnails = thumbnails
  }

  at(index: number): SlideData {
    const media = this.#medias[index]
    if (!media) return {}
    const alt = DiaryMedia.title(media)
    if (media.mediaType === 'video') return { type: 'video', media, alt }
    const known = this.#ratioOf(index, media)
    const ratio = known ?? defaultRatio
    const [width, height] = ratio > 1 ? [longerSide, longerSide / ratio] : [longerSide * ratio, longerSide]
    return { ...this.#sources(media, ratio), width, height, isMeasured: known !== undefined, alt }
  }

  /**
   * Corrects a picture's aspect ratio after it has loaded, because its stored size may be missing or wrong. Returns whether the
   * picture must be drawn again.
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
    const thumbnail = this.#thumbnails.at(index)
    if (thumbnail) return thumbnail.naturalWidth / thumbnail.naturalHeight
    const { width = 0, height = 0 } = extraInfo ?? {}
    return width > 0 && height > 0 ? width / height : undefined
  }

  /** Returns the addresses of one picture in several sizes: as large as the screen, and larger ones for zooming. */
  #sources({ path }: DiaryMedia, ratio: number): SlideData {
    const { clientWidth, clientHeight } = this.#gallery
    const screenWidth = Math.min(clientWidth, clientHeight * ratio) * window.devicePixelRatio
    const maxWidth = Math.sqrt((maxPictureBytes / 4) * ratio)
    const widths = [screenWidth, screenWidth * 2, maxWidth].filter((width) => width <= maxWidth)
    const urlFor = (width: number) => mediaAddress.thumbnailUrl(path, width, 0)
    return {
      src: urlFor(Math.min(screenWidth, maxWidth)),
      srcset: widths.map((width) => `${urlFor(width)} ${Math.round(width)}w`).join(', '),
    }
  }
}
