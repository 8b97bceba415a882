const minSize = 64
const maxSize = 4096

/**
 * Returns the thumbnail size to request for an image that is drawn with a width or height of `pixels` device pixels. The size
 * is rounded up to one of a few sizes, four for each doubling, so that views of almost the same size share a thumbnail.
 */
export function roundUpThumbnailSize(pixels: number): number {
  if (!(pixels > minSize)) return minSize
  const step = 2 ** Math.floor(Math.log2(pixels)) / 4
  return Math.min(maxSize, Math.ceil(pixels / step) * step)
}
