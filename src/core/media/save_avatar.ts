import { join } from 'node:path'
import sharp from 'sharp'
import { now } from '#common/time/clock.ts'
import { copyAtomically, writeAtomically } from '#core/files/atomic_files.ts'

/** Size of a stored avatar in px: three pixels for each point of the largest avatar on the page. */
const size = 512

/** Stores a small version of a photo and returns its name. If the photo can't be read, it is stored unchanged. */
export async function saveAvatar(source: string, folder: string): Promise<string> {
  const name = `avatar_${now()}.png`
  const picture = await sharp(source)
    .autoOrient()
    .resize(size, size, { fit: 'outside', withoutEnlargement: true })
    .png()
    .toBuffer()
    .catch(() => undefined)
  await (picture ? writeAtomically(join(folder, name), picture) : copyAtomically(source, join(folder, name)))
  return name
}
