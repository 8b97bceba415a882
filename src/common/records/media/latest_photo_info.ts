import type { Millis } from '#common/time/millis.ts'

/** A photo of the device's album. Pages show it by `media.albumUrl`. */
export interface AlbumPhoto {
  readonly path: string
  /** When it came there. */
  readonly time: Millis
}

/** A photo among the newest of the device, as it is offered for an entry. */
export interface LatestPhotoInfo {
  readonly path: string
  readonly fileName: string
  readonly size: number
  readonly width: number
  readonly height: number
  /** In seconds. */
  readonly dateAdded: number
}
