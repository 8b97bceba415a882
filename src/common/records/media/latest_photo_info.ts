import type { Instant } from '#common/time/instant.ts'

/** A photo in the device's album. `mediaUrls.albumUrl` returns the address under which pages can show it. */
export interface DeviceAlbumPhoto {
  readonly path: string
  /** When the photo was added. */
  readonly time: Instant
}

/** One of the newest photos on the device, which the editor offers for an entry. */
export interface LatestPhotoInfo {
  readonly path: string
  readonly fileName: string
  readonly size: number
  readonly width: number
  readonly height: number
  /** When the photo was added, in seconds since 1970. */
  readonly dateAdded: number
}
