import { stillSize } from '#common/pictures/still_size.ts'

/** Media are shown by address, so that no picture travels through the calls. */
export const media = {
  /** The address of a stored media path; web links stay what they are. */
  url(path: string): string {
    return path.startsWith('http') ? path : `/media?path=${encodeURIComponent(path)}`
  },

  /** The address of a picture that covers so many device pixels and is hardly larger; 0 leaves one side open. */
  stillUrl(path: string, width: number, height: number): string {
    if (path.startsWith('http')) return path
    if (path.startsWith('assets/')) return `/${path}`
    return `${media.url(path)}&width=${stillSize(width)}&height=${height && stillSize(height)}`
  },
}
