import { type Signal, signal } from '@preact/signals-core'
import PhotoSwipe, { type Bounds, type PhotoSwipeEventsMap, type SlideData } from 'photoswipe'
import 'photoswipe/style.css'
import { media as mediaAddress } from '#app/bridge/media.ts'
import { milliseconds } from '#app/layers/slide.ts'
import { stillOf } from '#app/widgets/media/still_of.ts'
import { failureTexts, reasonOf } from '#app/widgets/pictures/use_picture_failure.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExt } from '#common/records/media/diary_media_mapper.ts'
import { pictureBelow, standingOf } from './standing.ts'
import { longPress } from './while_held.ts'

interface Opening {
  readonly room: HTMLElement
  /** However many; only those near the open one cost anything. */
  readonly medias: readonly DiaryMedia[]
  readonly index: number
  /** False while something else lies above the pictures: then no key is meant for them. */
  readonly isOnTop: () => boolean
  readonly onTurn: (index: number) => void
  readonly onTap: () => void
  /** They are on their way back, whoever sent them. */
  readonly onClose: () => void
}

/** The place on its page where a film is to be drawn; that of a living photo lies over its picture. */
export interface FilmPlace {
  readonly media: DiaryMedia
  readonly place: HTMLElement
  readonly isOpen: boolean
  /** The person has been there before. */
  readonly isKnown?: boolean
}

type DrawFilm = (place: HTMLElement | undefined, film?: Partial<FilmPlace>) => void
type Content = PhotoSwipeEventsMap['loadComplete']['content']

/** Pictures are measured by their longer side, since only their shape is known before they are loaded. */
const longSide = 10_000
/** What one picture may take when it is unpacked, at four bytes a pixel. */
const largestPicture = 30 * 1024 ** 2
const largestZoom = 50
/** Of a picture whose shape isn't known before it is there. */
const usualRatio = 3 / 4
const usualZoom = 2

/**
 * Pictures and films side by side, on the whole screen. They open from where they stand on the page below and go back
 * there; in between they follow the fingers.
 */
export class Pictures {
  readonly films: Signal<readonly FilmPlace[]> = signal([])
  readonly #opening: Opening
  readonly #swipe: PhotoSwipe
  /** Width over height, as far as it is known. */
  readonly #ratios = new Map<number, number>()
  readonly #gone: Promise<void>
  /** The small picture on the page below; its place is empty while the large one is away from it. */
  #lifted: HTMLImageElement | undefined

  constructor(opening: Opening) {
    const { room, medias, index, isOnTop, onTurn, onTap, onClose } = opening
    this.#opening = opening
    let touchedAt = 0
    const tap = () => void (performance.now() - touchedAt < longPress && onTap())
    const swipe = new PhotoSwipe({
      appendToEl: room,
      index,
      getViewportSizeFn: () => ({ x: room.clientWidth, y: room.clientHeight }),
      loop: false,
      bgOpacity: 1,
      showAnimationDuration: milliseconds('--m-arrive'),
      hideAnimationDuration: milliseconds('--m-move'),
      zoomAnimationDuration: 150,
      easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
      maxZoomLevel: ({ fit }) => fit * largestZoom,
      secondaryZoomLevel: ({ fit, fill, itemData }) => {
        if (!itemData.isMeasured) return fit * usualZoom
        return itemData.width === itemData.height ? fit : fill
      },
      tapAction: tap,
      imageClickAction: tap,
      bgClickAction: tap,
      wheelToZoom: true,
      // The layer of this page does all this.
      trapFocus: false,
      returnFocus: false,
      close: false,
      zoom: false,
      counter: false,
      arrowPrev: false,
      arrowNext: false,
    })
    this.#swipe = swipe
    swipe.addFilter('numItems', () => medias.length)
    swipe.addFilter('itemData', (_, at) => this.#itemAt(at))
    swipe.addFilter('thumbBounds', (_, __, at) => {
      const below = this.#below(at)
      // Without a place to go to it fades; the library's types don't know that.
      return (below && standingOf(below, room)) as Bounds
    })
    swipe.addFilter('placeholderSrc', (_, { index: at }) => this.#below(at)?.currentSrc ?? false)
    swipe.addFilter('useContentPlaceholder', (_, { type }) => type === 'image')
    swipe.addFilter('contentErrorElement', (words, { data }) => {
      words.textContent = ''
      void reasonOf(data.src ?? '').then((why) => {
        words.textContent = failureTexts[why]()
      })
      return words
    })

    swipe.on('updateScrollOffset', () => {
      const { left, top } = room.getBoundingClientRect()
      swipe.offset = { x: left, y: top }
    })
    swipe.on('keydown', (event) => {
      if (!isOnTop()) event.preventDefault()
    })
    swipe.on('pointerDown', (event) => {
      touchedAt = performance.now()
      const { target } = event.originalEvent
      if (target instanceof Element && target.closest('button, input')) event.preventDefault()
    })
    swipe.on('loadComplete', ({ content }) => this.#measure(content))
    swipe.on('contentAppendImage', ({ content }) => this.#measure(content))
    const drawFilm = this.#drawFilms()
    this.#letPhotosLive(drawFilm)

    swipe.on('change', () => {
      if (swipe.opener.isOpen) this.#lift()
      onTurn(swipe.currIndex)
    })
    swipe.on('openingAnimationStart', () => this.#lift())
    swipe.on('close', onClose)
    swipe.on('closingAnimationEnd', () => this.#putBack())
    this.#gone = new Promise((resolve) => swipe.on('destroy', () => resolve()))
    swipe.init()
  }

  /** Resolves when the pictures are back where they stood, whoever brought them there. */
  get gone(): Promise<void> {
    return this.#gone
  }

  close(): Promise<void> {
    if (this.#swipe.opener.isOpening) this.#swipe.on('openingAnimationEnd', () => this.#swipe.close())
    else this.#swipe.close()
    return this.#gone
  }

  /** At once, when the page is gone. */
  dispose(): void {
    this.#putBack()
    this.#swipe.destroy()
  }

  #itemAt(index: number): SlideData {
    const media = this.#opening.medias[index]
    if (!media) return {}
    const alt = DiaryMediaExt.title(media)
    if (media.mediaType === 'video') return { type: 'film', media, alt }
    const known = this.#ratioOf(index, media)
    const ratio = known ?? usualRatio
    const [width, height] = ratio > 1 ? [longSide, longSide / ratio] : [longSide * ratio, longSide]
    return { ...this.#sources(media, ratio), width, height, isMeasured: known !== undefined, alt }
  }

  #ratioOf(index: number, { extraInfo }: DiaryMedia): number | undefined {
    const known = this.#ratios.get(index)
    if (known !== undefined) return known
    const below = this.#below(index)
    if (below) return below.naturalWidth / below.naturalHeight
    const { width = 0, height = 0 } = extraInfo ?? {}
    return width > 0 && height > 0 ? width / height : undefined
  }

  /** One that fills the screen, and larger ones for whoever goes nearer. */
  #sources({ path }: DiaryMedia, ratio: number): SlideData {
    if (isWebLink(path)) return { src: path }
    const { clientWidth, clientHeight } = this.#opening.room
    const whole = Math.min(clientWidth, clientHeight * ratio) * window.devicePixelRatio
    const largest = Math.sqrt((largestPicture / 4) * ratio)
    const widths = [whole, whole * 2, largest].filter((width) => width <= largest)
    const address = (width: number) => mediaAddress.stillUrl(path, width, 0)
    return {
      src: address(Math.min(whole, largest)),
      srcset: widths.map((width) => `${address(width)} ${Math.round(width)}w`).join(', '),
    }
  }

  /** What was stored of a picture's size may be missing or wrong; the picture itself knows. */
  #measure({ element, index, width, height, type }: Content): void {
    if (type !== 'image' || !(element instanceof HTMLImageElement) || element.naturalWidth === 0) return
    const ratio = element.naturalWidth / element.naturalHeight
    if (this.#ratios.has(index) || Math.abs(ratio / (width / height) - 1) < 0.02) return
    this.#ratios.set(index, ratio)
    queueMicrotask(() => this.#swipe.opener.isClosing || this.#swipe.refreshSlideContent(index))
  }

  #drawFilms(): DrawFilm {
    const swipe = this.#swipe
    const change: DrawFilm = (place, film) => {
      const others = this.films.value.filter((known) => known.place !== place)
      const known = this.films.value.find((known) => known.place === place)
      this.films.value = film ? [...others, { ...known, ...film } as FilmPlace] : others
    }
    swipe.on('contentLoad', (event) => {
      const { content } = event
      if (content.type !== 'film') return
      event.preventDefault()
      const place = document.createElement('div')
      place.className = 'pswp__content'
      content.element = place
      change(place, { place, media: content.data.media, isOpen: false })
    })
    swipe.on('contentActivate', ({ content }) => {
      if (content.type === 'film') change(content.element, { isOpen: true })
    })
    swipe.on('contentDeactivate', ({ content }) => {
      if (content.type === 'film') change(content.element, { isOpen: false })
    })
    swipe.on('contentDestroy', ({ content }) => change(content.element))
    return change
  }

  /** The film lies over the picture, as large as that is. */
  #letPhotosLive(draw: DrawFilm): void {
    const swipe = this.#swipe
    const known = new Set<string>()
    let place: HTMLElement | undefined
    const resize = (width: number, height: number) => {
      if (place) Object.assign(place.style, { width: `${width}px`, height: `${height}px` })
    }
    const end = () => {
      draw(place)
      place?.remove()
      place = undefined
    }
    swipe.on('contentActivate', ({ content }) => {
      const media = this.#opening.medias[content.index]
      if (media?.mediaType !== 'livePhoto' || !content.slide) return
      end()
      place = document.createElement('div')
      place.className = 'living'
      content.slide.container.append(place)
      resize(content.displayedImageWidth, content.displayedImageHeight)
      draw(place, { place, media, isOpen: true, isKnown: known.has(media.path) })
      known.add(media.path)
    })
    swipe.on('imageSizeChange', ({ slide, width, height }) => {
      if (slide.isActive) resize(width, height)
    })
    swipe.on('contentDeactivate', end)
    swipe.on('close', end)
  }

  #below(index: number): HTMLImageElement | undefined {
    const media = this.#opening.medias[index]
    if (!media) return undefined
    const path = stillOf(media)
    if (this.#lifted && mediaAddress.isOf(this.#lifted.src, path)) return this.#lifted
    return pictureBelow(path, this.#opening.room)
  }

  #lift(): void {
    const below = this.#below(this.#swipe.currIndex)
    if (below === this.#lifted) return
    this.#putBack()
    this.#lifted = below
    if (below) below.style.visibility = 'hidden'
  }

  #putBack(): void {
    if (this.#lifted) this.#lifted.style.visibility = ''
    this.#lifted = undefined
  }
}
