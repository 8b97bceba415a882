import { join } from 'node:path'
import sharp from 'sharp'
import { now } from '#common/time/clock.ts'
import { copyAtomically, writeAtomically } from '#core/files/atomic_files.ts'

/** Three pixels for each point of the largest place where the person is shown. */
const size = 512

/** Keeps a small picture of a photo, and answers its name. A photo that can't be read is kept as it is. */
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
