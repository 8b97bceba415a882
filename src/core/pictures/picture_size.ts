import sharp from 'sharp'

interface PictureSize {
  readonly width: number
  readonly height: number
}

/**
 * Returns the width and height of a picture as it is shown, with the camera's orientation applied. Both are 0 if the file isn't
 * a picture.
 */
export async function pictureSize(path: string): Promise<PictureSize> {
  const known = await sharp(path)
    .metadata()
    .catch(() => undefined)
  return known?.autoOrient ?? { width: 0, height: 0 }
}
