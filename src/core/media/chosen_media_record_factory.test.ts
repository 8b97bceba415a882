/*
 * Runs picked files through a diary in the steps that the page takes: describe the files, save an
 * entry with the records, convert the stored photos, then look at the rows and the image folder.
 * `openPicker` opens a diary of its own on each call and returns the helpers for these steps. Some
 * tests set up a second locator on the same home to play the next start of the app, after flushing
 * the settings of the first. The clock is the one thing that tests share.
 */
import { copyFile, mkdir, readdir, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { afterEach, expect, test, vi } from 'vitest'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { DiaryConfig } from '#common/records/preferences/general_preferences.ts'
import { now, startClockAt } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { drawPhoto, drawPlain, heicPhoto, openEmptyDiary } from '#core/pictures/test_pictures.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createMediaApi } from './create_media_api.ts'
import { NewPhotoConverter } from './new_photo_converter.ts'

// The first test moves the clock to 2026. Without this, names and row times in later tests would
// be taken from that moment.
afterEach(() => startClockAt(new Date().toISOString()))

async function openPicker(config: Partial<DiaryConfig> = {}) {
  const { home, locator, images } = await openEmptyDiary()
  // The device model becomes part of generated file names, so it must be fixed for the patterns
  // below to match.
  locator.get(ThisDeviceFacts).deviceModel = 'Pixel7'
  locator.get(KeyValueStore).put('diary_preference', DiaryConfig.toJsonText(DiaryConfig.of(config)))
  const media = createMediaApi(locator)
  const { diaryPieceDao } = locator.get(AppDb)
  let count = 0
  const pickFile = async (name: string, make: (path: string) => Promise<unknown>) => {
    // Each file gets a folder of its own, `tmp/picked/0`, then `tmp/picked/1`, so that two picked
    // files can have the same name without one overwriting the other.
    const folder = join(home, `tmp/picked/${count++}`)
    await mkdir(folder, { recursive: true })
    const path = join(folder, name)
    await make(path)
    return { path, name, size: (await stat(path)).size, lastModified: 1_700_000_000_000 }
  }
  /** Saves an entry with these media, as the page does. */
  const saveEntry = async (medias: readonly DiaryMedia[]) => {
    const save = (photo: DiaryMedia) => media.saveToLocal({ ...photo, diary: 'a' }, photo.fileCreateTime)
    const entry = {
      ...DiaryPieceDataMapper.toModel(rowOf.diary('a')),
      medias: await Promise.all(medias.map(save)),
    }
    // The second argument is the version of the entry that the change started from. A first save
    // has none.
    return diaryPieceDao.saveDiary(entry, null)
  }
  const processPhotos = () => locator.get(NewPhotoConverter).processAll()
  /** Returns the media of the entry when all photos are processed. */
  const saveAndProcess = async (medias: readonly DiaryMedia[]) => {
    await saveEntry(medias)
    await processPhotos()
    // Reads the entry again, because conversion changes the rows after the save; what `saveEntry`
    // returned still names the HEIC files.
    return diaryPieceDao.queryDiaryById('a')?.medias ?? []
  }
  return { home, images, locator, diaryPieceDao, media, pickFile, saveEntry, processPhotos, saveAndProcess }
}

const heic = (path: string) => copyFile(heicPhoto, path)

test('reads size, type and creation time of a picked file', async () => {
  // The PDF has no date of its own, so its generated name takes the day from this clock:
  // `2026_10_24`.
  startClockAt('2026-10-24T21:36:00+08:00')
  const { media, pickFile } = await openPicker()
  const still = await pickFile('still.jpeg', (path) => drawPlain(path, 64, 36))
  const files = [
    await pickFile('IMG_1.HEIC', heic),
    await pickFile('wall.png', (path) => drawPlain(path, 300, 200)),
    await pickFile('notes.pdf', (path) => writeFile(path, 'notes')),
    {
      ...(await pickFile('trip.mp4', (path) => writeFile(path, 'film'))),
      duration: 7,
      thumbnailPath: still.path,
    },
  ]
  const lastModified = 1_700_000_000_000
  const [photo, ...others] = await media.describe(files)
  // The time comes from the photo itself and not from `lastModified`. Months count from 0 in
  // `Date`, so 4 is May, which the generated name writes as 5.
  expect(photo).toMatchObject({
    name: 'IMG_1.HEIC',
    mediaType: 'image',
    fileCreateTime: new Date(2024, 4, 6, 7, 8, 9).getTime(),
    extraInfo: { name: expect.stringMatching(/^2024_5_6_Pixel7_\d+\.HEIC$/), width: 64, height: 48 },
  })
  // `wall.png` holds no time of its own and falls back to `lastModified`. The content of
  // `trip.mp4` is only text, so 64 × 36 can only come from its still picture.
  expect(others).toMatchObject([
    { mediaType: 'image', fileCreateTime: lastModified, extraInfo: { width: 300, height: 200 } },
    { mediaType: 'file', extraInfo: { name: expect.stringMatching(/^2026_10_24_Pixel7_\d+\.pdf$/) } },
    {
      mediaType: 'video',
      duration: 7,
      thumbnailPath: still.path,
      extraInfo: { width: 64, height: 36 },
    },
  ])
  // A path outside the allowed folders is refused, and one refused file rejects the whole call.
  await expect(
    media.describe([{ ...files[0], path: '/etc/hostname' } as (typeof files)[0]]),
  ).rejects.toThrow()
})

test('reads the location of a photo only if the user wants it', async () => {
  // EXIF stores degrees, minutes and seconds as fractions: 51 + 28/60 + 40/3600 = 51.4778, which
  // agrees with 51.478 to three decimals.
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
    const { media, pickFile } = await openPicker({ autoReadImageLocation })
    const [photo] = await media.describe([await pickFile('a.jpg', draw)])
    return DiaryLocationExtra.fromDbJson(photo?.extra ?? '')
  }
  // With the preference off, `extra` is an empty text, which is read back as a place without name
  // or position.
  expect(await placeOf(false)).toMatchObject({ name: '', latitude: null })
  const place = await placeOf(true)
  expect(place.latitude).toBeCloseTo(51.478, 3)
  expect(place).toMatchObject({
    longitude: 0,
    source: 'picker',
    formattedAddress: expect.stringContaining('英国'),
  })
})

test('stores two photos with the same name separately', async () => {
  const { media, pickFile, saveAndProcess } = await openPicker()
  const medias = await media.describe([
    await pickFile('IMG_1.heic', heic),
    await pickFile('IMG_1.heic', heic),
  ])
  const stored = await saveAndProcess(medias)
  // The name that the user sees may occur twice. The stored files are told apart by their
  // generated names.
  expect(stored.map(({ name }) => name)).toEqual(['IMG_1.jpg', 'IMG_1.jpg'])
  expect(new Set(stored.map(({ path }) => path)).size).toBe(2)
  // The key of a photo must survive both saving and conversion, although its path changes each
  // time.
  expect(stored.map(mediaKeyOf)).toEqual(medias.map(mediaKeyOf))
})

test('compresses photos only if the user wants it and it saves space', async () => {
  const { media, pickFile, saveAndProcess, images } = await openPicker({ compressImage: true })
  const files = [
    await pickFile('lake.png', (path) => drawPhoto(path, 2400, 1800)),
    await pickFile('small.heic', heic),
    await pickFile('broken.jpg', (path) => writeFile(path, 'x'.repeat(200_000))),
    await pickFile('see-through.png', (path) =>
      drawPlain(path, 6000, 6000, { r: 9, g: 9, b: 9, alpha: 0.5 }),
    ),
    await pickFile('dance.gif', (path) => writeFile(path, 'x'.repeat(200_000))),
  ]
  const chosen = await media.describe(files)
  const [lake, small, ...others] = await saveAndProcess(chosen)
  const file = join(images, lake?.path ?? '')
  expect(lake?.name).toBe('lake.jpg')
  // Both sides shrink by the same factor: 1920 / 2400 = 0.8, and 1800 × 0.8 = 1440.
  expect(await sharp(file).metadata()).toMatchObject({ format: 'jpeg', width: 1920, height: 1440 })
  // The row must give the size of the compressed file, not that of the picked one.
  expect(lake?.size).toBe((await stat(file)).size)
  expect(small?.name).toBe('small.jpg')
  expect(await sharp(join(images, small?.path ?? '')).metadata()).toMatchObject({ format: 'jpeg' })
  // The last three keep name and size: a JPEG that can't be decoded, a PNG whose transparency a
  // JPEG couldn't hold, and a GIF.
  expect(others.map(({ name, size }) => [name, size])).toEqual(
    files.slice(2).map(({ name, size }) => [name, size]),
  )
})

test('keeps a HEIC photo if the user wants it, or if it can’t be read', async () => {
  const unwanted = await openPicker({ convertHeicToJpgOnImport: false })
  const photo = await unwanted.media.describe([await unwanted.pickFile('a.heic', heic)])
  // Without conversion, the key of the described photo is exactly the path under which it is
  // stored.
  expect(await unwanted.saveAndProcess(photo)).toMatchObject([
    { name: 'a.heic', path: mediaKeyOf(photo[0] as DiaryMedia) },
  ])

  const { media, pickFile, saveAndProcess } = await openPicker({ compressImage: true })
  // The content is no picture at all. Neither describing nor processing may reject because of it,
  // and the file stays as it was picked.
  const broken = await media.describe([await pickFile('a.heic', (path) => writeFile(path, 'no photo'))])
  expect(await saveAndProcess(broken)).toMatchObject([{ name: 'a.heic' }])
})

test('keeps a photo once if it is converted to JPEG while its entry is open', async () => {
  const { media, pickFile, saveEntry, processPhotos, diaryPieceDao } = await openPicker()
  const opened = await saveEntry(
    await media.describe([await pickFile('a.heic', heic), await pickFile('b.heic', heic)]),
  )
  // From here on `opened` is outdated: it still names the HEIC files, while the rows already name
  // the JPEGs. An entry that is open in the page is in the same state.
  await processPhotos()
  const [first, second] = opened.medias as [DiaryMedia, DiaryMedia]
  // The save has to recognise the outdated records as the converted photos. Otherwise it would
  // bring the HEIC names back or store each photo twice.
  const saved = diaryPieceDao.saveDiary({ ...opened, medias: [second, first], star: 3 }, opened)
  expect(saved.medias.map(({ name }) => name)).toEqual(['b.jpg', 'a.jpg'])
  const paths = saved.medias.map(({ path }) => ({ path }))
  expect(diaryPieceDao.queryDiaryById(opened.id)).toMatchObject({ medias: paths, star: 3 })
  // Removing a photo from the same outdated version must also work, without the second one coming
  // back.
  diaryPieceDao.saveDiary({ ...opened, medias: [first] }, opened)
  expect(diaryPieceDao.queryDiaryById(opened.id)?.medias.map(({ name }) => name)).toEqual(['a.jpg'])
})

test('converts remaining photos at the next start, and deletes the original files later', async () => {
  const { media, pickFile, saveEntry, home, images, locator } = await openPicker()
  // Conversion does nothing in this locator, so the photo is still waiting when the next start
  // takes over.
  vi.spyOn(locator.get(NewPhotoConverter), 'processAll').mockResolvedValue()
  const { id } = await saveEntry(await media.describe([await pickFile('a.heic', heic)]))
  await locator.get(KeyValueStore).flushed()
  const next = await setupLocator({ home, album: '' })
  await next.get(NewPhotoConverter).resume()
  expect(next.get(AppDb).diaryPieceDao.queryDiaryById(id)?.medias).toMatchObject([{ name: 'a.jpg' }])
  // The HEIC original stays beside the new JPEG at first. Only the following `resume` deletes it.
  expect(await readdir(images)).toHaveLength(2)
  await next.get(NewPhotoConverter).resume()
  expect(await readdir(images)).toEqual([expect.stringMatching(/jpg$/)])
})

test('restores a lost diary with photos that were converted after its daily copy', async () => {
  const { media, pickFile, saveEntry, processPhotos, home, locator } = await openPicker()
  // Holds conversion back until the daily copy is made, so that the copy still names the HEIC
  // file.
  const goOn = vi.spyOn(locator.get(NewPhotoConverter), 'processAll').mockResolvedValue()
  const { id } = await saveEntry(await media.describe([await pickFile('a.heic', heic)]))
  await locator.get(DailyCopy).make()
  goOn.mockRestore()
  await processPhotos()
  await locator.get(KeyValueStore).flushed()
  const next = await setupLocator({ home, album: '' })
  await next.get(NewPhotoConverter).resume()
  // Both locators have the same database file open. They must be closed before it is deleted, and
  // `forget` makes the next `get` open a new database instead of returning the closed one.
  for (const core of [locator, next]) core.get(AppDb).close()
  await rm(next.get(AppDb).path)
  next.forget(AppDb)
  const dao = next.get(AppDb).diaryPieceDao
  const [photo] = dao.queryDiaryById(id)?.medias ?? []
  const isThere = { size: expect.any(Number) }
  // `locate` doesn't reject for a missing file but gives `null` as size, so a number proves that
  // the file exists.
  expect(await createMediaApi(next).locate(photo?.path ?? '')).toMatchObject(isThere)
  dao.markDiariesDeleted([id], true, now())
  // The new copy holds the entry as deleted. An entry in the recycle bin can be restored, so its
  // photo must outlast this `resume` too.
  await next.get(DailyCopy).make()
  await next.get(NewPhotoConverter).resume()
  expect(await createMediaApi(next).locate(photo?.path ?? '')).toMatchObject(isThere)
})

test('keeps the file of a photo that an undo has restored, also in the recycle bin', async () => {
  const { media, pickFile, saveEntry, processPhotos, home, locator, diaryPieceDao } = await openPicker()
  const opened = await saveEntry(await media.describe([await pickFile('a.heic', heic)]))
  await processPhotos()
  const without = diaryPieceDao.saveDiary({ ...opened, medias: [] }, opened)
  // Undo puts back the records from before the conversion, so the entry is saved with HEIC names
  // again.
  diaryPieceDao.saveDiary({ ...without, medias: opened.medias }, without)
  diaryPieceDao.markDiariesDeleted([opened.id], true, now())
  await locator.get(KeyValueStore).flushed()
  const next = await setupLocator({ home, album: '' })
  await next.get(NewPhotoConverter).resume()
  const dao = next.get(AppDb).diaryPieceDao
  // `false` takes the entry out of the recycle bin again, and its photo must still have a file.
  dao.markDiariesDeleted([opened.id], false, now())
  const [photo] = dao.queryDiaryById(opened.id)?.medias ?? []
  expect(await createMediaApi(next).locate(photo?.path ?? '')).toMatchObject({ size: expect.any(Number) })
})

test('stores the avatar as a small picture', async () => {
  const { home, media, pickFile } = await openPicker()
  const name = await media.saveAvatar(
    (await pickFile('me.jpg', (path) => drawPhoto(path, 900, 1200, 6))).path,
  )
  const picture = sharp(join(home, 'documents/image/avatar', name))
  // The picture is drawn 900 × 1200 but comes out lying, so its sides are swapped to 1200 × 900.
  // The shorter side becomes 512 and the longer one 1200 × 512 / 900 = 682.7, rounded to 683.
  expect(await picture.metadata()).toMatchObject({ format: 'png', width: 683, height: 512 })
  await media.deleteAvatar(`image/avatar/${name}`)
  // `deleteAvatar` doesn't report a failure, so the test checks that the file can't be read any
  // more.
  await expect(picture.metadata()).rejects.toThrow()
})
