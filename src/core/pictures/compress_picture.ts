import { stat } from 'node:fs/promises'
import { extname } from 'node:path'
import pLimit from 'p-limit'
import sharp from 'sharp'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { limitThreadUse } from './limit_thread_use.ts'

const smallEnough = 153_600
const patience = 30

/** A large photo takes a hundred megabytes while it is worked on. */
const limit = pLimit(2)

/**
 * Writes a smaller version of a picture, still large enough for any phone's screen. Answers false, and writes nothing,
 * where there is little to win.
 */
export function compressPicture(source: string, target: string, format: 'webp' | 'jpeg'): Promise<boolean> {
  const work = async () => {
    const { size } = await stat(source)
    if (size <= smallEnough || /webp/i.test(extname(source))) return false
    // A drawing is small, and some take hours to be drawn, in which no other picture is.
    if ((await sharp(source).metadata()).format === 'svg') return false
    if (format === 'jpeg' && !(await sharp(source).stats()).isOpaque) return false
    const picture = sharp(source)
      .autoOrient()
      .resize(1920, 1080, { fit: 'outside', withoutEnlargement: true })
      .timeout({ seconds: patience })
    // What the diary stores keeps the time and the place of a photo.
    const smaller = await (format === 'webp'
      ? picture.webp({ quality: 75, effort: 2 })
      : picture.keepExif().jpeg({ quality: 75 })
    ).toBuffer()
    if (smaller.length > size) return false
    await writeAtomically(target, smaller)
    return true
  }
  return limit(() => limitThreadUse(work))
}
