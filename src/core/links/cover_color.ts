import { Hct, QuantizerCelebi, SchemeTonalSpot, Score } from '@material/material-color-utilities'
import sharp from 'sharp'
import { getPicture } from './web_pictures.ts'

/** More says nothing new about its colours. */
const side = 112

/** The colour that a cover gives to its card, as 0xAARRGGBB; null for a picture that can't be had or read. */
export async function coverColor(link: string): Promise<number | null> {
  try {
    const { bytes } = await getPicture(link)
    // Some drawings take hours, in which no other picture is made.
    if ((await sharp(bytes).metadata()).format === 'svg') return null
    const picture = sharp(bytes).resize(side, side, { fit: 'inside' }).flatten({ background: '#fff' })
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
