import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { thumbnailSize } from '#common/pictures/thumbnail_size.ts'

/** Lets the addresses of this page through, until the core ends. */
let token = ''

/** Addresses of picked photos within the browser, by the paths that they got in the core. */
const picked = new Map<string, string>()

/** Media are shown by address, so that no picture travels through the calls. */
export const media = {
  /** The address of a stored media path; web links stay what they are. */
  url(path: string): string {
    return isWebLink(path) ? path : `/media?token=${token}&path=${encodeURIComponent(path)}`
  },

  /** Whether an address shows the media of that path, at whatever size. */
  isOf(address: string, path: string): boolean {
    const [shown, own] = [new URL(address, location.href), new URL(media.url(path), location.href)]
    return shown.origin === location.origin
      ? shown.searchParams.get('path') === path
      : shown.href === own.href
  },

  /** Whether an address shows media whose file has that name. */
  isNamed(address: string, name: string): boolean {
    const path = new URL(address, location.href).searchParams.get('path')
    return path !== null && fileNameOf(path) === name
  },

  /** Shows a photo from the picked file until it has its place in the diary: no still is there as fast. */
  showPicked(path: string, file: File | undefined): void {
    if (file && /^image\/(jpeg|png|webp)$/.test(file.type)) picked.set(path, URL.createObjectURL(file))
  },

  /** The diary has them by now, and shows its own. */
  forgetPicked(): void {
    for (const address of picked.values()) URL.revokeObjectURL(address)
    picked.clear()
  },

  /** Where a picked file of that name goes. */
  uploadUrl: (name: string) => `/upload?token=${token}&name=${encodeURIComponent(name)}`,

  /** Where the sound of a recording goes that begins so many bytes behind its start. */
  recordUrl: (path: string, at: number) => `/record?token=${token}&name=${encodeURIComponent(path)}&at=${at}`,

  /** A photo of the device's album, hardly larger than a square of so many device pixels. */
  albumUrl: (path: string, side: number): string =>
    `/media?token=${token}&photo=${encodeURIComponent(path)}&width=${thumbnailSize(side)}&height=${thumbnailSize(side)}`,

  /** The same for a picture of the web that is fetched once and kept: its site doesn't learn of every look at it. */
  keptUrl: (link: string, width: number, height: number): string =>
    `/media?token=${token}&kept=${encodeURIComponent(link)}&width=${thumbnailSize(width)}&height=${thumbnailSize(height)}`,

  /**
   * The address of a picture that covers so many device pixels and is hardly larger; 0 leaves one side open. The best
   * one is made from the photo itself, and takes longer.
   */
  stillUrl(path: string, width: number, height: number, isBest = false): string {
    if (isWebLink(path)) return path
    if (path.startsWith('assets/')) return `/${path}`
    const own = picked.get(path)
    if (own) return own
    return `${media.url(path)}&width=${thumbnailSize(width)}&height=${height && thumbnailSize(height)}${isBest ? '&best' : ''}`
  },
}

export function adoptMediaToken(next: string): void {
  token = next
}

/** A page that has outlived its core still shows addresses of the earlier start: they are asked for again. */
export function renewMediaAddresses(): void {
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
