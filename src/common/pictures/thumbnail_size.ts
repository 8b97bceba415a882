const smallest = 64
const largest = 4096

/**
 * The size of the still to ask for when a picture is drawn so many device pixels wide or high: the next one up of four
 * in each octave, so that views of almost the same size share one.
 */
export function thumbnailSize(pixels: number): number {
  if (!(pixels > smallest)) return smallest
  const step = 2 ** Math.floor(Math.log2(pixels)) / 4
  return Math.min(largest, Math.ceil(pixels / step) * step)
}
