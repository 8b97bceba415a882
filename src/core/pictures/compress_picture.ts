import { stat } from 'node:fs/promises'
import { extname } from 'node:path'
import pLimit from 'p-limit'
import sharp from 'sharp'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { isSvg } from './draw_svg.ts'
import { limitPictureTasks } from './limit_picture_tasks.ts'

const maxUncompressedSize = 153_600
const timeoutInSeconds = 30

/** Compresses at most two pictures at the same time, because a large photo needs about 100 MB of memory meanwhile. */
const limit = pLimit(2)

/**
 * Writes a smaller version of a picture, which is still large enough for the screen of any phone. If this saves too little, it
 * writes nothing and returns false.
 */
export function compressPicture(source: string, target: string, format: 'webp' | 'jpeg'): Promise<boolean> {
  const compress = async () => {
    const { size } = await stat(source)
    if (size <= maxUncompressedSize || /webp/i.test(extname(source))) return false
    if (await isSvg(source)) return false
    if (format === 'jpeg' && !(await sharp(source).stats()).isOpaque) return false
    const picture = sharp(source)
      .autoOrient()
      .resize(1920, 1080, { fit: 'outside', withoutEnlargement: true })
      .timeout({ seconds: timeoutInSeconds })
    // A JPEG will replace the stored photo, so it must keep the photo's time and place.
    const smaller = await (format === 'webp'
      ? picture.webp({ quality: 75, effort: 2 })
      : picture.keepExif().jpeg({ quality: 75 })
    ).toBuffer()
    if (smaller.length > size) return false
    await writeAtomically(target, smaller)
    return true
  }
  return limit(() => limitPictureTasks(compress))
}
