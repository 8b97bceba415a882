import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { roundUpThumbnailSize } from '#common/pictures/round_up_thumbnail_size.ts'

/** Access token in media URLs. It is valid until the core ends. */
let token = ''

/** Blob URLs of picked photos, by the paths that they have in the core. */
const pickedUrls = new Map<string, string>()

/** URLs of media. The page loads media by HTTP and not by calls to the core. */
export const mediaUrls = {
  /** Returns the URL of a stored media file. Web links are returned unchanged. */
  url(path: string): string {
    return isWebLink(path) ? path : `/media?token=${token}&path=${encodeURIComponent(path)}`
  },

  /** Whether `address` is a URL of this picture, in any size. */
  isUrlOf(address: string, path: string): boolean {
    const shown = new URL(address, location.href).searchParams.get('path')
    return (shown ?? mediaUrls.webPictureOf(address)?.link) === path
  },

  /** Returns the link and the size of a picture that the core downloads from the web, or undefined for all other URLs. */
  webPictureOf(address: string) {
    // The link of a video on the web may be invalid.
    if (!URL.canParse(address, location.href)) return undefined
    const { origin, searchParams } = new URL(address, location.href)
    const link = searchParams.get('kept')
    if (origin !== location.origin || link === null) return undefined
    return { link, width: Number(searchParams.get('width')), height: Number(searchParams.get('height')) }
  },

  /** Whether `address` is a URL of a media file with this file name. */
  isUrlOfFileName(address: string, name: string): boolean {
    const path = new URL(address, location.href).searchParams.get('path')
    return path !== null && fileNameOf(path) === name
  },

  /** Shows a picked photo from the user's own file for now, because that is faster than a thumbnail from the core. */
  showPicked(path: string, file: File | undefined): void {
    if (file && /^image\/(jpeg|png|webp)$/.test(file.type)) pickedUrls.set(path, URL.createObjectURL(file))
  },

  /** Releases the picked files. From now on the photos are loaded from the core. */
  releasePicked(): void {
    for (const address of pickedUrls.values()) URL.revokeObjectURL(address)
    pickedUrls.clear()
  },

  /** URL to which a picked file with this name is uploaded. */
  uploadUrl: (name: string) => `/upload?token=${token}&name=${encodeURIComponent(name)}`,

  /** URL to which a part of a recording is uploaded. `at` is the position of its first byte. */
  recordUrl: (path: string, at: number) => `/record?token=${token}&name=${encodeURIComponent(path)}&at=${at}`,

  /** URL of a photo from the device's album, scaled down to about `side` device pixels. */
  albumUrl: (path: string, side: number): string =>
    `/media?token=${token}&photo=${encodeURIComponent(path)}&width=${roundUpThumbnailSize(side)}&height=${roundUpThumbnailSize(side)}`,

  /**
   * URL of a picture, scaled down to about the size in which it is drawn, in device pixels. If `height` is 0, only the width
   * counts. `isBest` takes longer, because the core then scales the photo itself and not its compressed copy.
   *
   * A picture from the web is downloaded by the core, and only once, so its website doesn't learn how often it is viewed.
   */
  thumbnailUrl(path: string, width: number, height: number, isBest = false): string {
    if (path.startsWith('assets/')) return `/${path}`
    const own = pickedUrls.get(path)
    if (own) return own
    const file = isWebLink(path)
      ? `/media?token=${token}&kept=${encodeURIComponent(path)}`
      : mediaUrls.url(path)
    return `${file}&width=${roundUpThumbnailSize(width)}&height=${height && roundUpThumbnailSize(height)}${isBest ? '&best' : ''}`
  },
}

export function setMediaToken(next: string): void {
  token = next
}

/** After a restart of the core, the media URLs on the page have an expired token. Loads them again with the new one. */
export function reloadMediaWithNewToken(): void {
  const renew = (event: Event) => {
    const shown = event.target
    if (!(shown instanceof HTMLImageElement || shown instanceof HTMLMediaElement)) return
    const address = new URL(shown.src, location.href)
    if (address.origin !== location.origin || (address.searchParams.get('token') ?? token) === token) return
    event.stopImmediatePropagation()
    address.searchParams.set('token', token)
    shown.src = address.href
  }
  document.addEventListener('error', renew, true)
}
