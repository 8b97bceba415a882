/*
 * Follows picked files through the steps before and during a save: `describe` turns them into
 * media, `prepareImagesForDiarySave` converts or shrinks photos, and `saveToLocal` stores them.
 * Each test opens its own home with the settings it needs and creates the picked files there, some
 * of them unreadable on purpose. Avatars take a separate path that stores and deletes one picture
 * directly.
 */
import { copyFile, mkdir, stat, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import sharp from 'sharp'
import { afterEach, expect, test } from 'vitest'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryConfig } from '#common/records/preferences/diary_config.ts'
import { startClockAt } from '#common/time/clock.ts'
import { ThisDevice } from '#core/device/this_device.ts'
import { drawPhoto, drawPlain, heicPhoto, openPictures } from '#core/pictures/test_pictures.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { createMediaApi } from './create_media_api.ts'

// The clock is shared by the tests, so one that moves it to 2026 must not leave it there for the
// next.
afterEach(() => startClockAt(new Date().toISOString()))

async function openPicker(config: Partial<DiaryConfig> = {}) {
  const { home, locator } = await openPictures()
  locator.get(ThisDevice).deviceModel = 'Pixel7'
  locator.get(KeyValueStore).put('diary_preference', DiaryConfig.toJsonText(DiaryConfig.of(config)))
  const media = createMediaApi(locator)
  let count = 0
  const choose = async (name: string, make: (path: string) => Promise<unknown>) => {
    // A numbered folder for each file lets two picked files have the same name.
    const folder = join(home, `tmp/picked/${count++}`)
    await mkdir(folder, { recursive: true })
    const path = join(folder, name)
    await make(path)
    return { path, name, size: (await stat(path)).size, lastModified: 1_700_000_000_000 }
  }
  return { home, media, choose }
}

const heic = (path: string) => copyFile(heicPhoto, path)

test('a chosen file becomes a media that knows its size, its kind and when it was made', async () => {
  startClockAt('2026-10-24T21:36:00+08:00')
  const { media, choose } = await openPicker()
  const files = [
    await choose('IMG_1.HEIC', heic),
    await choose('wall.png', (path) => drawPlain(path, 300, 200)),
    await choose('notes.pdf', (path) => writeFile(path, 'notes')),
    {
      ...(await choose('trip.mp4', (path) => writeFile(path, 'film'))),
      duration: 7,
      thumbnailPath: '/still',
    },
  ]
  const lastModified = 1_700_000_000_000
  const [photo, ...others] = await media.describe(files)
  // The time and the date in the name come from the photo itself, not from `lastModified`, which
  // is used for `wall.png` below.
  expect(photo).toMatchObject({
    name: 'IMG_1.HEIC',
    mediaType: 'image',
    fileCreateTime: new Date(2024, 4, 6, 7, 8, 9).getTime(),
    extraInfo: { name: expect.stringMatching(/^2024_5_6_Pixel7_\d+\.HEIC$/), width: 64, height: 48 },
  })
  expect(others).toMatchObject([
    { mediaType: 'image', fileCreateTime: lastModified, extraInfo: { width: 300, height: 200 } },
    { mediaType: 'file', extraInfo: { name: expect.stringMatching(/^2026_10_24_Pixel7_\d+\.pdf$/) } },
    { mediaType: 'video', duration: 7, thumbnailPath: '/still' },
  ])
  // Only the path differs from a file that was accepted, so it's the path that is refused.
  await expect(
    media.describe([{ ...files[0], path: '/etc/hostname' } as (typeof files)[0]]),
  ).rejects.toThrow()
})

test('a photo brings its place to whoever wants to know it', async () => {
  // Degrees, minutes and seconds are written as fractions: 51 + 28/60 + 40/3600 gives the latitude
  // of about 51.478 expected below.
  const greenwich = {
    GPSLatitudeRef: 'N',
    GPSLatitude: '51/1 28/1 40/1',
    GPSLongitudeRef: 'W',
    GPSLongitude: '0/1 0/1 0/1',
  }
  const draw = (path: string) =>
    sharp({ create: { width: 8, height: 8, channels: 3, background: '#fff' } })
      .withExif({ IFD3: greenwich })
      .jpeg()
      .toFile(path)
  const placeOf = async (autoReadImageLocation: boolean) => {
    const { media, choose } = await openPicker({ autoReadImageLocation })
    const [photo] = await media.describe([await choose('a.jpg', draw)])
    return DiaryLocationExtra.fromDbJson(photo?.extra ?? '')
  }
  expect(await placeOf(false)).toMatchObject({ name: '', latitude: null })
  const place = await placeOf(true)
  expect(place.latitude).toBeCloseTo(51.478, 3)
  // The photo holds only coordinates, so the address with 英国, the United Kingdom, must have been
  // found from them.
  expect(place).toMatchObject({
    longitude: 0,
    source: 'picker',
    formattedAddress: expect.stringContaining('英国'),
  })
})

test('two photos with the same name stay two photos', async () => {
  const { media, choose } = await openPicker()
  const files = [await choose('IMG_1.heic', heic), await choose('IMG_1.heic', heic)]
  const medias = await media.prepareImagesForDiarySave(await media.describe(files))
  expect(medias.map(({ name }) => name)).toEqual(['IMG_1.jpg', 'IMG_1.jpg'])
  // Both saves run at once with photos of equal content. They stay apart because each photo
  // already has its own `extraInfo.name`, which becomes the stored name without a suffix.
  const saved = await Promise.all(medias.map((photo) => media.saveToLocal(photo, photo.fileCreateTime)))
  expect(new Set(saved.map(({ path }) => path)).size).toBe(2)
  expect(saved.map(({ path }) => path)).toEqual(medias.map(({ extraInfo }) => extraInfo?.name))
})

test('photos are made smaller where the person asks for it and something is won', async () => {
  const { media, choose } = await openPicker({ compressImage: true })
  const files = [
    await choose('lake.png', (path) => drawPhoto(path, 2400, 1800)),
    await choose('small.heic', heic),
    await choose('broken.jpg', (path) => writeFile(path, 'x'.repeat(200_000))),
    await choose('see-through.png', (path) => drawPlain(path, 6000, 6000, { r: 9, g: 9, b: 9, alpha: 0.5 })),
    await choose('dance.gif', (path) => writeFile(path, 'x'.repeat(200_000))),
  ]
  const chosen = await media.describe(files)
  const [lake, small, ...others] = await media.prepareImagesForDiarySave(chosen)
  expect(lake).toMatchObject({ name: 'lake.jpg', extraInfo: { name: expect.stringMatching(/\.jpg$/) } })
  // 2400 by 1800 is scaled by 0.8, which keeps the proportions.
  expect(await sharp(lake?.path).metadata()).toMatchObject({ format: 'jpeg', width: 1920, height: 1440 })
  expect(lake?.size).toBe((await stat(String(lake?.path))).size)
  expect(basename(String(small?.path))).toBe('small.jpg')
  expect((await stat(String(small?.path))).size).toBeGreaterThan(0)
  // These come back unchanged: one file isn't a readable picture, one has transparency that JPEG
  // can't store, and one is a GIF by its name.
  expect(others).toEqual(chosen.slice(2))
})

test('a HEIC photo stays what it is when the person wants that, or when nobody can read it', async () => {
  const unwanted = await openPicker({ convertHeicToJpgOnImport: false })
  const photo = await unwanted.media.describe([await unwanted.choose('a.heic', heic)])
  expect(await unwanted.media.prepareImagesForDiarySave(photo)).toEqual(photo)

  const { media, choose } = await openPicker({ compressImage: true })
  // This is plain text under a HEIC name. Neither `describe` nor the conversion may fail on it,
  // and the media comes back as it was.
  const broken = await media.describe([await choose('a.heic', (path) => writeFile(path, 'no photo'))])
  expect(await media.prepareImagesForDiarySave(broken)).toEqual(broken)
})

test('the picture of the person is small, whatever was chosen', async () => {
  const { home, media, choose } = await openPicker()
  const name = await media.saveAvatar((await choose('me.jpg', (path) => drawPhoto(path, 900, 1200, 6))).path)
  // Sharp opens the file only when `metadata` is called, so the same object can show later that
  // the file is gone.
  const picture = sharp(join(home, 'documents/image/avatar', name))
  // The drawn 900 by 1200 comes out turned: 1200 by 900, scaled to a height of 512, gives a width
  // of 1200 * 512 / 900, about 683.
  expect(await picture.metadata()).toMatchObject({ format: 'png', width: 683, height: 512 })
  // `saveAvatar` returns the bare name, while `deleteAvatar` takes the path below `documents`.
  await media.deleteAvatar(`image/avatar/${name}`)
  await expect(picture.metadata()).rejects.toThrow()
})
