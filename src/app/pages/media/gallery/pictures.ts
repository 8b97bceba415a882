import type { Signal } from '@preact/signals-core'
import PhotoSwipe, { type Bounds } from 'photoswipe'
import 'photoswipe/style.css'
import { untilConnected } from '#app/bridge/connection.ts'
import { untilUnlocked } from '#app/bridge/lock.ts'
import { milliseconds } from '#app/layers/slide.ts'
import { failureOf, failureTexts } from '#app/widgets/pictures/use_picture_failure.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { GalleryThumbnails } from './gallery_thumbnails.ts'
import { boundsOf } from './image_bounds.ts'
import { longPressDelay } from './on_long_press.ts'
import { Slides } from './slides.ts'
import { type VideoSlot, videoSlots } from './video_slots.ts'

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

const largestZoom = 50
/** Of a picture whose shape isn't known before it is there. */
const usualZoom = 2

/**
 * Pictures and films side by side, on the whole screen. They open from where they stand on the page below and go back
 * there; in between they follow the fingers.
 */
export class Pictures {
  readonly films: Signal<readonly VideoSlot[]>
  /** Resolves when the pictures are back where they stood, whoever brought them there. */
  readonly gone: Promise<void>
  readonly #swipe: PhotoSwipe
  readonly #small: GalleryThumbnails

  constructor({ room, medias, index, isOnTop, onTurn, onTap, onClose }: Opening) {
    let touchedAt = 0
    const tap = () => void (performance.now() - touchedAt < longPressDelay && onTap())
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
      // Only the mouse finds these.
      arrowPrevTitle: S.previousPicture,
      arrowNextTitle: S.nextPicture,
    })
    const small = new GalleryThumbnails(medias, room)
    const slides = new Slides(medias, room, small)
    this.#swipe = swipe
    this.#small = small
    swipe.addFilter('numItems', () => medias.length)
    swipe.addFilter('itemData', (_, at) => slides.at(at))
    swipe.addFilter('thumbBounds', (_, __, at) => {
      const picture = small.at(at)
      // Without a place to go to it fades; the library's types don't know that.
      return (picture && boundsOf(picture, room)) as Bounds
    })
    swipe.addFilter('placeholderSrc', (_, { index: at }) => small.at(at)?.currentSrc ?? false)
    swipe.addFilter('useContentPlaceholder', (_, { type }) => type === 'image')
    swipe.addFilter('contentErrorElement', (words, { data: { src = '' }, index }) => {
      words.textContent = ''
      const tell = async () => {
        const why = await failureOf(src)
        words.textContent = failureTexts[why]()
        if (why !== 'unreachable' || isWebLink(src)) return
        await untilConnected()
        await untilUnlocked()
        if (words.isConnected) swipe.refreshSlideContent(index)
      }
      void tell()
      return words
    })

    swipe.on('updateScrollOffset', () => {
      const { left, top } = room.getBoundingClientRect()
      swipe.offset = { x: left, y: top }
    })
    swipe.on('keydown', (event) => {
      if (!isOnTop()) return event.preventDefault()
      const { key, repeat, target } = event.originalEvent
      const isForButton = target instanceof Element && target.closest('button, input')
      if (key === 'Enter' && !repeat && !isForButton) onTap()
    })
    swipe.on('pointerDown', (event) => {
      touchedAt = performance.now()
      const { target } = event.originalEvent
      if (target instanceof Element && target.closest('button, input')) event.preventDefault()
    })
    for (const event of ['loadComplete', 'contentAppendImage'] as const) {
      swipe.on(event, ({ content }) => {
        if (!slides.measure(content)) return
        queueMicrotask(() => swipe.opener.isClosing || swipe.refreshSlideContent(content.index))
      })
    }
    this.films = videoSlots(swipe, medias)

    swipe.on('change', () => {
      if (swipe.opener.isOpen) small.lift(swipe.currIndex)
      onTurn(swipe.currIndex)
    })
    swipe.on('openingAnimationStart', () => small.lift(swipe.currIndex))
    swipe.on('close', onClose)
    swipe.on('closingAnimationEnd', () => small.putBack())
    this.gone = new Promise((resolve) => swipe.on('destroy', () => resolve()))
    swipe.init()
    // The library calls it a dialog, and leaves it without a name.
    swipe.element?.setAttribute('aria-label', S.preview)
  }

  close(): Promise<void> {
    if (this.#swipe.opener.isOpening) this.#swipe.on('openingAnimationEnd', () => this.#swipe.close())
    else this.#swipe.close()
    return this.gone
  }

  /** At once, when the page is gone. */
  dispose(): void {
    this.#small.putBack()
    this.#swipe.destroy()
  }
}
