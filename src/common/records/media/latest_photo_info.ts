import type { Instant } from '#common/time/instant.ts'

/** A photo in the device's album. Pages show it by the address that `mediaUrls.albumUrl` returns. */
export interface DeviceAlbumPhoto {
  readonly path: string
  /** Time at which the photo was added to the device's album. */
  readonly time: Instant
}

/** One of the newest photos on the device, which the editor offers to add to an entry. */
export interface LatestPhotoInfo {
  readonly path: string
  readonly fileName: string
  readonly size: number
  readonly width: number
  readonly height: number
  /** Time at which the photo was added to the device, in seconds since 1970. */
  readonly dateAdded: number
}
