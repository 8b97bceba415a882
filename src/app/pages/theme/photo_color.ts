import { argbFromRgb, QuantizerCelebi, Score } from '@material/material-color-utilities'
import { media } from '#app/bridge/media.ts'

/** More of a picture says nothing new about its colours. */
const side = 112

/** The colour that one remembers of a photo; null when the file shows none. */
export async function photoColor(path: string): Promise<number | null> {
  const image = new Image()
  image.src = media.stillUrl(path, side, side)
  const isPicture = await image.decode().then(
    () => true,
    () => false,
  )
  if (!isPicture) return null
  const small = new OffscreenCanvas(side, side).getContext('2d')
  small?.drawImage(image, 0, 0, side, side)
  const bytes = small?.getImageData(0, 0, side, side).data ?? new Uint8ClampedArray()
  const pixels = Array.from({ length: bytes.length / 4 }, (_, pixel) => {
    const [red = 0, green = 0, blue = 0] = bytes.subarray(pixel * 4)
    return argbFromRgb(red, green, blue)
  })
  const [color = 0] = Score.score(QuantizerCelebi.quantize(pixels, 128))
  return color >>> 0
}
