import { type Signal, signal } from '@preact/signals-core'
import type PhotoSwipe from 'photoswipe'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'

/** The place on its page where a film is to be drawn; that of a living photo lies over its picture. */
export interface VideoSlot {
  readonly media: DiaryMedia
  readonly place: HTMLElement
  readonly isOpen: boolean
  /** The person has been there before. */
  readonly isKnown?: boolean
}

/** What has changed at a place; nothing when it is gone. */
type Change = (place: HTMLElement | undefined, film?: Partial<VideoSlot>) => void

/** The places of all films near the open page. */
export function videoSlots(swipe: PhotoSwipe, medias: readonly DiaryMedia[]): Signal<readonly VideoSlot[]> {
  const films = signal<readonly VideoSlot[]>([])
  const change: Change = (place, film) => {
    const others = films.value.filter((known) => known.place !== place)
    const known = films.value.find((known) => known.place === place)
    films.value = film ? [...others, { ...known, ...film } as VideoSlot] : others
  }
  placeFilms(swipe, change)
  letPhotosLive(swipe, medias, change)
  return films
}

function placeFilms(swipe: PhotoSwipe, change: Change): void {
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
}

/** The film lies over the picture, as large as that is. */
function letPhotosLive(swipe: PhotoSwipe, medias: readonly DiaryMedia[], change: Change): void {
  const known = new Set<string>()
  let place: HTMLElement | undefined
  const resize = (width: number, height: number) => {
    if (place) Object.assign(place.style, { width: `${width}px`, height: `${height}px` })
  }
  const end = () => {
    change(place)
    place?.remove()
    place = undefined
  }
  swipe.on('contentActivate', ({ content }) => {
    const media = medias[content.index]
    if (media?.mediaType !== 'livePhoto' || !content.slide) return
    end()
    place = document.createElement('div')
    place.className = 'living'
    content.slide.container.append(place)
    resize(content.displayedImageWidth, content.displayedImageHeight)
    change(place, { place, media, isOpen: true, isKnown: known.has(media.path) })
    known.add(media.path)
  })
  swipe.on('imageSizeChange', ({ slide, width, height }) => {
    if (slide.isActive) resize(width, height)
  })
  swipe.on('contentDeactivate', end)
  swipe.on('close', end)
}
