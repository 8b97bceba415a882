/** One of the newest photos of the device, as it is offered for an entry. */
export interface LatestPhotoInfo {
  readonly path: string
  readonly fileName: string
  readonly size: number
  readonly width: number
  readonly height: number
  /** In seconds. */
  readonly dateAdded: number
  /** A small picture of it, as an address. */
  readonly still: string
}
