import { argbFromRgb, QuantizerCelebi, Score } from '@material/material-color-utilities'
import { mediaUrls } from '#app/bridge/media_urls.ts'

/**
 * Width and height in pixels to which a photo is scaled before its main colour is determined. More pixels wouldn't change the
 * result.
 */
const size = 112

/** Returns the main colour of a photo, or null if the file can't be shown. */
export async function mainPhotoColor(path: string): Promise<number | null> {
  const image = new Image()
  image.src = mediaUrls.thumbnailUrl(path, size, size)
  const isLoaded = await image.decode().then(
    () => true,
    () => false,
  )
  if (!isLoaded) return null
  const context = new OffscreenCanvas(size, size).getContext('2d')
  context?.drawImage(image, 0, 0, size, size)
  const bytes = context?.getImageData(0, 0, size, size).data ?? new Uint8ClampedArray()
  const pixels = Array.from({ length: bytes.length / 4 }, (_, pixel) => {
    const [red = 0, green = 0, blue = 0] = bytes.subarray(pixel * 4)
    return argbFromRgb(red, green, blue)
  })
  const [color = 0] = Score.score(QuantizerCelebi.quantize(pixels, 128))
  return color >>> 0
}
