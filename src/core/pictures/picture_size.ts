import sharp from 'sharp'

export interface PictureSize {
  readonly width: number
  readonly height: number
}

/** As the picture is seen, whichever way the camera was held; 0 for what is none. */
export async function pictureSize(path: string): Promise<PictureSize> {
  const known = await sharp(path)
    .metadata()
    .catch(() => undefined)
  return known?.autoOrient ?? { width: 0, height: 0 }
}
