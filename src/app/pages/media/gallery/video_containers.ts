import { type Signal, signal } from '@preact/signals-core'
import type PhotoSwipe from 'photoswipe'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** An element of the gallery in which a video is rendered. The video of a live photo lies above its still picture. */
export interface VideoContainer {
  readonly media: DiaryMedia
  readonly element: HTMLElement
  readonly isOpen: boolean
  /** Whether the user has opened this live photo before. */
  readonly wasOpened?: boolean
}

/** Creates or updates the video container with this `element`. Without `update`, removes it. */
type UpdateContainer = (element: HTMLElement | undefined, update?: Partial<VideoContainer>) => void

/** Returns the containers for the videos near the open slide, and for the video of the open live photo. */
export function videoContainers(
  swipe: PhotoSwipe,
  medias: readonly DiaryMedia[],
): Signal<readonly VideoContainer[]> {
  const containers = signal<readonly VideoContainer[]>([])
  const updateContainer: UpdateContainer = (element, update) => {
    const others = containers.value.filter((known) => known.element !== element)
    const known = containers.value.find((known) => known.element === element)
    containers.value = update ? [...others, { ...known, ...update } as VideoContainer] : others
  }
  createVideoContainers(swipe, updateContainer)
  createLivePhotoContainer(swipe, medias, updateContainer)
  return containers
}

function createVideoContainers(swipe: PhotoSwipe, updateContainer: UpdateContainer): void {
  swipe.on('contentLoad', (event) => {
    const { content } = event
    if (content.type !== 'video') return
    event.preventDefault()
    const element = document.createElement('div')
    element.className = 'pswp__content'
    content.element = element
    updateContainer(element, { element, media: content.data.media, isOpen: false })
  })
  swipe.on('contentActivate', ({ content }) => {
    if (content.type === 'video') updateContainer(content.element, { isOpen: true })
  })
  swipe.on('contentDeactivate', ({ content }) => {
    if (content.type === 'video') updateContainer(content.element, { isOpen: false })
  })
  swipe.on('contentDestroy', ({ content }) => updateContainer(content.element))
}

/** Puts the video of the open live photo above its still picture, in the same size. */
function createLivePhotoContainer(
  swipe: PhotoSwipe,
  medias: readonly DiaryMedia[],
  updateContainer: UpdateContainer,
): void {
  const openedPaths = new Set<string>()
  let element: HTMLElement | undefined
  const resize = (width: number, height: number) => {
    if (element) Object.assign(element.style, { width: `${width}px`, height: `${height}px` })
  }
  const removeContainer = () => {
    updateContainer(element)
    element?.remove()
    element = undefined
  }
  swipe.on('contentActivate', ({ content }) => {
    const media = medias[content.index]
    if (media?.mediaType !== 'livePhoto' || !content.slide) return
    removeContainer()
    element = document.createElement('div')
    element.className = 'live-photo'
    content.slide.container.append(element)
    resize(content.displayedImageWidth, content.displayedImageHeight)
    updateContainer(element, { element, media, isOpen: true, wasOpened: openedPaths.has(media.path) })
    openedPaths.add(media.path)
  })
  swipe.on('imageSizeChange', ({ slide, width, height }) => {
    if (slide.isActive) resize(width, height)
  })
  swipe.on('contentDeactivate', removeContainer)
  swipe.on('close', removeContainer)
}
