import { type Signal, signal } from '@preact/signals-core'
import type PhotoSwipe from 'photoswipe'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** Element of the gallery into which React renders a video. The video of a live photo lies above its still picture. */
export interface VideoPortalTarget {
  readonly media: DiaryMedia
  readonly element: HTMLElement
  readonly isOpen: boolean
  /** Whether the user has opened this live photo before. */
  readonly wasOpened?: boolean
}

/** Creates or updates the portal target with this `element`. Without `update`, removes it. */
type UpdateTarget = (element: HTMLElement | undefined, update?: Partial<VideoPortalTarget>) => void

/** Creates elements for the videos near the open slide, and for the video of the open live photo. */
export function createVideoPortalTargets(
  swipe: PhotoSwipe,
  medias: readonly DiaryMedia[],
): Signal<readonly VideoPortalTarget[]> {
  const targets = signal<readonly VideoPortalTarget[]>([])
  const updateTarget: UpdateTarget = (element, update) => {
    const others = targets.value.filter((known) => known.element !== element)
    const known = targets.value.find((known) => known.element === element)
    targets.value = update ? [...others, { ...known, ...update } as VideoPortalTarget] : others
  }
  createVideoTargets(swipe, updateTarget)
  createLivePhotoTarget(swipe, medias, updateTarget)
  return targets
}

function createVideoTargets(swipe: PhotoSwipe, updateTarget: UpdateTarget): void {
  swipe.on('contentLoad', (event) => {
    const { content } = event
    if (content.type !== 'video') return
    event.preventDefault()
    const element = document.createElement('div')
    element.className = 'pswp__content'
    content.element = element
    updateTarget(element, { element, media: content.data.media, isOpen: false })
  })
  swipe.on('contentActivate', ({ content }) => {
    if (content.type === 'video') updateTarget(content.element, { isOpen: true })
  })
  swipe.on('contentDeactivate', ({ content }) => {
    if (content.type === 'video') updateTarget(content.element, { isOpen: false })
  })
  swipe.on('contentDestroy', ({ content }) => updateTarget(content.element))
}

/** Puts the video of the open live photo above its still picture, in the same size. */
function createLivePhotoTarget(
  swipe: PhotoSwipe,
  medias: readonly DiaryMedia[],
  updateTarget: UpdateTarget,
): void {
  const openedPaths = new Set<string>()
  let element: HTMLElement | undefined
  const resize = (width: number, height: number) => {
    if (element) Object.assign(element.style, { width: `${width}px`, height: `${height}px` })
  }
  const removeTarget = () => {
    updateTarget(element)
    element?.remove()
    element = undefined
  }
  swipe.on('contentActivate', ({ content }) => {
    const media = medias[content.index]
    if (media?.mediaType !== 'livePhoto' || !content.slide) return
    removeTarget()
    element = document.createElement('div')
    element.className = 'live-photo'
    content.slide.container.append(element)
    resize(content.displayedImageWidth, content.displayedImageHeight)
    updateTarget(element, { element, media, isOpen: true, wasOpened: openedPaths.has(media.path) })
    openedPaths.add(media.path)
  })
  swipe.on('imageSizeChange', ({ slide, width, height }) => {
    if (slide.isActive) resize(width, height)
  })
  swipe.on('contentDeactivate', removeTarget)
  swipe.on('close', removeTarget)
}
