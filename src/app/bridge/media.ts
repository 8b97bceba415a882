/** Media are shown by address, so that no picture travels through the calls. */
export const media = {
  /** The address of a stored media path; web links stay what they are. */
  url(path: string): string {
    return path.startsWith('http') ? path : `/media?path=${encodeURIComponent(path)}`
  },
}
