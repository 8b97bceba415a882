import { type Signal, signal } from '@preact/signals-core'
import type PhotoSwipe from 'photoswipe'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** An element of the gallery in which a video is rendered. The video of a live photo lies above its still picture. */
export interface VideoSlot {
  readonly media: DiaryMedia
  readonly element: HTMLElement
  readonly isOpen: boolean
  /** Whether the user has opened this live photo before. */
  readonly wasOpened?: boolean
}

/** Creates or updates the video slot that belongs to `element`. Without `update`, removes that slot. */
type UpdateSlot = (element: HTMLElement | undefined, update?: Partial<VideoSlot>) => void

/** Returns the slots for the videos near the open slide, and for the video of the open live photo. */
export function videoSlots(swipe: PhotoSwipe, medias: readonly DiaryMedia[]): Signal<readonly VideoSlot[]> {
  const slots = signal<readonly VideoSlot[]>([])
  const updateSlot: UpdateSlot = (element, update) => {
    const others = slots.value.filter((known) => known.element !== element)
    const known = slots.value.find((known) => known.element === element)
    slots.value = update ? [...others, { ...known, ...update } as VideoSlot] : others
  }
  createVideoSlots(swipe, updateSlot)
  createLivePhotoSlot(swipe, medias, updateSlot)
  return slots
}

function createVideoSlots(swipe: PhotoSwipe, updateSlot: UpdateSlot): void {
  swipe.on('contentLoad', (event) => {
    const { content } = event
    if (content.type !== 'video') return
    event.preventDefault()
    const element = document.createElement('div')
    element.className = 'pswp__content'
    content.element = element
    updateSlot(element, { element, media: content.data.media, isOpen: false })
  })
  swipe.on('contentActivate', ({ content }) => {
    if (content.type === 'video') updateSlot(content.element, { isOpen: true })
  })
  swipe.on('contentDeactivate', ({ content }) => {
    if (content.type === 'video') updateSlot(content.element, { isOpen: false })
  })
  swipe.on('contentDestroy', ({ content }) => updateSlot(content.element))
}

/** Puts the video of the open live photo above its still picture, in the same size. */
function createLivePhotoSlot(swipe: PhotoSwipe, medias: readonly DiaryMedia[], updateSlot: UpdateSlot): void {
  const openedPaths = new Set<string>()
  let element: HTMLElement | undefined
  const resize = (width: number, height: number) => {
    if (element) Object.assign(element.style, { width: `${width}px`, height: `${height}px` })
  }
  const removeSlot = () => {
    updateSlot(element)
    element?.remove()
    element = undefined
  }
  swipe.on('contentActivate', ({ content }) => {
    const media = medias[content.index]
    if (media?.mediaType !== 'livePhoto' || !content.slide) return
    removeSlot()
    element = document.createElement('div')
    element.className = 'live-photo'
    content.slide.container.append(element)
    resize(content.displayedImageWidth, content.displayedImageHeight)
    updateSlot(element, { element, media, isOpen: true, wasOpened: openedPaths.has(media.path) })
    openedPaths.add(media.path)
  })
  swipe.on('imageSizeChange', ({ slide, width, height }) => {
    if (slide.isActive) resize(width, height)
  })
  swipe.on('contentDeactivate', removeSlot)
  swipe.on('close', removeSlot)
}
