/*
 * Checks the conversion of HEIC photos to cached JPEGs, using a real photo and an invalid file.
 * The cache finds its files by a key made from the inode, size and modification time of the
 * source, so the tests change file contents to see when a result is reused and when the work is
 * repeated.
 */
import { copyFile, readdir, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { ErrorLog } from '#core/errors/error_log.ts'
import { getFileTimeInfo } from '#core/files/photo_exif.ts'
import { HeicJpgDisplayCache } from './heic_jpg_display_cache.ts'
import { heicPhoto, openEmptyDiary } from './test_pictures.ts'

test('converts a HEIC photo to one upright JPEG with the same time', async () => {
  const { locator, images, cache } = await openEmptyDiary()
  const heic = locator.get(HeicJpgDisplayCache)
  const photo = join(images, 'photo.HEIC')
  await copyFile(heicPhoto, photo)
  // Simultaneous calls for the same version of a file share one conversion, so one JPEG is
  // expected in the folder.
  const [jpeg = '', ...others] = await Promise.all([1, 2, 3].map(() => heic.resolve(photo)))
  expect(new Set(others)).toEqual(new Set([jpeg]))
  expect(await readdir(join(cache, 'HeicJpg'))).toHaveLength(1)

  expect(await sharp(jpeg).metadata()).toMatchObject({
    format: 'jpeg',
    width: 64,
    height: 48,
    orientation: 1,
  })
  // The month counts from 0, so 4 means May.
  const { createTime } = (await getFileTimeInfo(jpeg)) ?? {}
  expect(createTime).toBe(new Date(2024, 4, 6, 7, 8, 9).getTime())

  // An unchanged modification time shows that the second call returned the cached JPEG without
  // writing it again.
  const { mtimeMs } = await stat(jpeg)
  expect((await stat(await heic.resolve(photo))).mtimeMs).toBe(mtimeMs)
  // The text doesn't start with the bytes ff d8 ff of a JPEG, so the cached file is rejected and
  // replaced.
  await writeFile(jpeg, 'half')
  expect((await sharp(await heic.resolve(photo)).metadata()).width).toBe(64)
})

test('converts an invalid file again only after it has changed', async () => {
  const { locator, images, cache } = await openEmptyDiary()
  const photo = join(images, 'photo.heic')
  await writeFile(photo, 'no photo')
  expect(await locator.get(HeicJpgDisplayCache).resolve(photo)).toBe(photo)

  // A new instance remembers no failed keys, so it has only the marker file in the folder to go
  // by.
  const restarted = new HeicJpgDisplayCache(join(cache, 'HeicJpg'), locator.get(ErrorLog))
  expect(await restarted.resolve(photo)).toBe(photo)

  // The new content changes the key, so the old marker no longer applies.
  await copyFile(heicPhoto, photo)
  expect(await sharp(await restarted.resolve(photo)).metadata()).toMatchObject({ format: 'jpeg' })
})
