import sharp from 'sharp'
import { isSvg, svgSize } from './draw_svg.ts'

interface PictureSize {
  readonly width: number
  readonly height: number
}

/**
 * Returns the width and height of a picture as it is shown, with the camera's orientation applied. Both are 0 if the file isn't
 * a picture.
 */
export async function pictureSize(path: string): Promise<PictureSize> {
  try {
    return (await isSvg(path)) ? await svgSize(path) : (await sharp(path).metadata()).autoOrient
  } catch {
    return { width: 0, height: 0 }
  }
}
