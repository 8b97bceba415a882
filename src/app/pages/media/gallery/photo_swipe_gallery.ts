import type { Signal } from '@preact/signals-core'
import PhotoSwipe, { type Bounds } from 'photoswipe'
import 'photoswipe/style.css'
import { untilConnected } from '#app/bridge/connection.ts'
import { core } from '#app/bridge/core.ts'
import { untilUnlocked } from '#app/bridge/lock.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { cssDuration } from '#app/layers/slide.ts'
import { failureOf, failureTexts, isFromWeb } from '#app/widgets/pictures/use_picture_failure.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import { imageBoundsOf } from './image_bounds.ts'
import { longPressDelay } from './on_long_press.ts'
import { PhotoSwipeDataSource } from './photo_swipe_data_source.ts'
import { ThumbnailHider } from './thumbnail_hider.ts'
import { createVideoPortalTargets, type VideoPortalTarget } from './video_portal_targets.ts'

interface GalleryOptions {
  readonly container: HTMLElement
  /** Pictures and videos of the gallery. The list can be long, because only those near the open one are loaded. */
  readonly medias: readonly DiaryMedia[]
  readonly index: number
  /** Returns false while another dialog or page covers the gallery. Then the gallery ignores all keys. */
  readonly isOnTop: () => boolean
  readonly onTurn: (index: number) => void
  readonly onTap: () => void
  /** Called when the gallery begins to close, whether by a button, a gesture or the Back key. */
  readonly onClose: () => void
}

const maxZoom = 50
/** Zoom level after a double tap on a picture whose size isn't known yet. */
const defaultZoom = 2

/**
 * Full-screen gallery for swiping through pictures and videos, based on PhotoSwipe. A picture opens from its thumbnail on the
 * page below, and returns there when the gallery closes.
 */
export class PhotoSwipeGallery {
  readonly videos: Signal<readonly VideoPortalTarget[]>
  /** Resolves when the gallery has closed, in whatever way. */
  readonly closed: Promise<void>
  readonly #swipe: PhotoSwipe
  readonly #thumbnails: ThumbnailHider

  constructor({ container, medias, index, isOnTop, onTurn, onTap, onClose }: GalleryOptions) {
    let touchedAt = 0
    const tap = () => void (performance.now() - touchedAt < longPressDelay && onTap())
    const swipe = new PhotoSwipe({
      appendToEl: container,
      index,
      getViewportSizeFn: () => ({ x: container.clientWidth, y: container.clientHeight }),
      loop: false,
      bgOpacity: 1,
      showAnimationDuration: cssDuration('--m-arrive'),
      hideAnimationDuration: cssDuration('--m-move'),
      zoomAnimationDuration: 150,
      easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
      maxZoomLevel: ({ fit }) => fit * maxZoom,
      secondaryZoomLevel: ({ fit, fill, itemData }) => {
        if (!itemData.isMeasured) return fit * defaultZoom
        return itemData.width === itemData.height ? fit : fill
      },
      tapAction: tap,
      imageClickAction: tap,
      bgClickAction: tap,
      wheelToZoom: true,
      // These features of PhotoSwipe are turned off, because the page around the gallery has its own focus handling and
      // buttons.
      trapFocus: false,
      returnFocus: false,
      close: false,
      zoom: false,
      counter: false,
      // Labels of the gallery's arrow buttons, which are only visible when a mouse is used.
      arrowPrevTitle: S.previousPicture,
      arrowNextTitle: S.nextPicture,
    })
    const thumbnails = new ThumbnailHider(medias, container)
    const slides = new PhotoSwipeDataSource(medias, container, thumbnails)
    this.#swipe = swipe
    this.#thumbnails = thumbnails
    swipe.addFilter('numItems', () => medias.length)
    swipe.addFilter('itemData', (_, at) => slides.at(at))
    swipe.addFilter('thumbBounds', (_, __, at) => {
      const picture = thumbnails.at(at)
      // If a picture has no visible thumbnail, its bounds are undefined, and PhotoSwipe fades the picture out. PhotoSwipe's
      // types don't allow undefined.
      return (picture && imageBoundsOf(picture, container)) as Bounds
    })
    swipe.addFilter('placeholderSrc', (_, { index: at }) => thumbnails.at(at)?.currentSrc ?? false)
    swipe.addFilter('useContentPlaceholder', (_, { type }) => type === 'image')
    swipe.addFilter('contentErrorElement', (message, { data: { src = '' }, index }) => {
      message.textContent = ''
      const showReason = async () => {
        const failure = await failureOf(src)
        message.textContent = failureTexts[failure]()
        if (failure !== 'unreachable' || isFromWeb(src)) return
        await untilConnected()
        await untilUnlocked()
        if (message.isConnected) swipe.refreshSlideContent(index)
      }
      void showReason()
      return message
    })

    swipe.on('updateScrollOffset', () => {
      const { left, top } = container.getBoundingClientRect()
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
    this.videos = createVideoPortalTargets(swipe, medias)
    downloadWebPicturesFirst(swipe)
    releaseImages(swipe)

    swipe.on('change', () => {
      if (swipe.opener.isOpen) thumbnails.hide(swipe.currIndex)
      onTurn(swipe.currIndex)
    })
    swipe.on('openingAnimationStart', () => thumbnails.hide(swipe.currIndex))
    swipe.on('close', onClose)
    swipe.on('closingAnimationEnd', () => thumbnails.restore())
    this.closed = new Promise((resolve) => swipe.on('destroy', () => resolve()))
    swipe.init()
    // PhotoSwipe gives the gallery's element the role `dialog`, but no label for screen readers.
    swipe.element?.setAttribute('aria-label', S.preview)
  }

  close(): Promise<void> {
    if (this.#swipe.opener.isOpening) this.#swipe.on('openingAnimationEnd', () => this.#swipe.close())
    else this.#swipe.close()
    return this.closed
  }

  /** Closes the gallery without an animation, because its page is already gone. */
  dispose(): void {
    this.#thumbnails.restore()
    this.#swipe.destroy()
  }
}

/**
 * Requests a picture from the web only when the core has downloaded it. Otherwise slow websites would block the browser's few
 * connections to the core for all other pictures.
 */
function downloadWebPicturesFirst(swipe: PhotoSwipe): void {
  const downloaded = new Set<string>()
  swipe.on('contentLoadImage', (event) => {
    const { content, isLazy } = event
    const picture = mediaUrls.webPictureOf(content.data.src ?? '')
    if (!picture || downloaded.has(picture.link)) return
    event.preventDefault()
    retryCallInBackground(() => core.links.cachePicture(picture.link, picture)).then(
      () => {
        downloaded.add(picture.link)
        content.loadImage(isLazy)
      },
      () => content.onError(),
    )
  })
}

/**
 * Removes the `srcset` of images that are no longer needed. Otherwise Chromium would hold images that were preloaded but never
 * shown in its memory until the page reloads.
 */
function releaseImages(swipe: PhotoSwipe): void {
  const images = new Set<HTMLImageElement>()
  const release = (image: HTMLImageElement) => {
    image.removeAttribute('srcset')
    images.delete(image)
  }
  swipe.on('contentLoadImage', ({ content: { element } }) => {
    if (element instanceof HTMLImageElement) images.add(element)
  })
  swipe.on('contentDestroy', ({ content: { element } }) => {
    if (element instanceof HTMLImageElement) release(element)
  })
  swipe.on('destroy', () => images.forEach(release))
}
