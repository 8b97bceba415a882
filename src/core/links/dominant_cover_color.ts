import { Hct, QuantizerCelebi, SchemeTonalSpot, Score } from '@material/material-color-utilities'
import sharp from 'sharp'
import { fetchPicture } from './web_pictures.ts'

/**
 * Maximum width and height in px of the picture from which the colour is calculated. A larger picture has hardly any other
 * colours.
 */
const maxSide = 112

/**
 * Returns a colour for a link card that fits its cover picture, as 0xAARRGGBB. Returns null if the picture can't be loaded or
 * read.
 */
export async function dominantCoverColor(link: string): Promise<number | null> {
  try {
    const picture = sharp(await fetchPicture(link))
      .resize(maxSide, maxSide, { fit: 'inside' })
      .flatten({ background: '#fff' })
    const pixels = await picture.toColourspace('srgb').raw().toBuffer()
    const colors = Array.from(
      { length: pixels.length / 3 },
      (_, at) => 0xff000000 + pixels.readUIntBE(at * 3, 3),
    )
    const [seed = 0] = Score.score(QuantizerCelebi.quantize(colors, 128))
    return new SchemeTonalSpot(Hct.fromInt(seed), false, 0).primary >>> 0
  } catch {
    return null
  }
}
