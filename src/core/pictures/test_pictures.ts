import { join } from 'node:path'
import sharp, { type Color } from 'sharp'
import { testFolder } from '#core/files/test_folder.ts'
import { setupLocator } from '#core/setup_locator.ts'

export const heicPhoto = join(import.meta.dirname, 'test_photo.heic')

/** Opens an empty diary and returns the folders of its pictures. */
export async function openEmptyDiary() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  return { home, locator, images: join(home, 'documents/image'), cache: join(home, 'cache/CacheImage') }
}

/** Writes a picture whose file is as large as that of a photo, because noise can't be compressed. */
export async function drawPhoto(
  path: string,
  width: number,
  height: number,
  orientation = 1,
): Promise<string> {
  const noise = { type: 'gaussian', mean: 128, sigma: 30 } as const
  await sharp({ create: { width, height, channels: 3, background: 'white', noise } })
    .withMetadata({ orientation })
    .toFile(path)
  return path
}

export async function drawPlain(path: string, width: number, height: number, background: Color = 'orange') {
  await sharp({ create: { width, height, channels: 4, background } }).toFile(path)
  return path
}
