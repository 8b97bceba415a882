/*
 * Takes one album through its life: empty, filled with more photos than are offered, then with one
 * more. At the end, photos are chosen from it by path, among them paths that must be refused.
 */
import { mkdir, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { drawPlain, openEmptyDiary } from '#core/pictures/test_pictures.ts'
import { createPhotosApi } from './create_photos_api.ts'

test('offers the newest photos of the album, and copies the chosen ones', async () => {
  const { home, locator } = await openEmptyDiary()
  const photos = createPhotosApi(locator)
  expect(await photos.getLatestPhotos()).toEqual([])

  const album = join(home, 'album')
  await mkdir(join(album, 'Camera'), { recursive: true })
  let time = Date.now() / 1000
  const addPhoto = async (name: string) => {
    await drawPlain(join(album, name), 40, 30)
    // Each photo is ten seconds newer than the one before, and all lie in the future. The reader
    // uses the later of creation and modification time, so a time in the past would have no
    // effect.
    time += 10
    await utimes(join(album, name), time, time)
  }
  for (let number = 1; number <= 11; number++) await addPhoto(`${number}.png`)
  await addPhoto('Camera/a.png')
  await writeFile(join(album, 'notes.txt'), 'no photo')
  await writeFile(join(album, 'broken.png'), 'no picture')
  const names = async () => (await photos.getLatestPhotos()).map(({ fileName }) => fileName)
  // Twelve photos compete for ten places: 'a.png' came last and leads, and 1 and 2 drop out.
  expect(await names()).toEqual(['a.png', ...[11, 10, 9, 8, 7, 6, 5, 4, 3].map((number) => `${number}.png`)])
  // The reader knows the other photos by now and must still notice a new one.
  await addPhoto('12.png')
  expect((await names()).slice(0, 2)).toEqual(['12.png', 'a.png'])

  const taken = await photos.takePhotos([
    join(album, 'Camera/a.png'),
    '/etc/hostname',
    join(album, 'notes.txt'),
  ])
  expect(taken).toMatchObject([{ name: 'a.png', mediaType: 'image', extraInfo: { width: 40, height: 30 } }])
  expect(taken[0]?.path.startsWith(join(home, 'tmp/picked'))).toBe(true)
})
