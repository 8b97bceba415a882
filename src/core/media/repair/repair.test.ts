import { existsSync } from 'node:fs'
import { copyFile, mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import fc from 'fast-check'
import { afterEach, expect, test, vi } from 'vitest'
import type { ImageRepair } from '#common/jobs/image_repair_job.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { findMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { DailyCopy } from '#core/db/rescue/daily_copy.ts'
import { mergeAllDevices, rowOf } from '#core/db/test_diary.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { StoredPathResolver } from '#core/files/stored_path_resolver.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import { heicPhoto } from '#core/pictures/test_pictures.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createStorageApi } from '#core/storage/create_storage_api.ts'
import { convertHeicPhotos } from './convert_heic_photos.ts'
import { extensionFromBytes } from './detect_extension.ts'
import { fixExtensions } from './fix_extensions.ts'
import { flattenMediaPaths } from './flatten_media_paths.ts'

/** Number of changes to the disk after which the core is killed. All later changes fail. */
const killCountdown = vi.hoisted(() => ({ left: Number.POSITIVE_INFINITY }))

vi.mock('node:fs/promises', async (original) => {
  const disk = await original<typeof import('node:fs/promises')>()
  const failAfterKill =
    <Args extends unknown[], Result>(change: (...args: Args) => Promise<Result>) =>
    async (...args: Args) => {
      if (killCountdown.left-- <= 0) throw new Error('killed')
      return change(...args)
    }
  return {
    ...disk,
    link: failAfterKill(disk.link),
    rename: failAfterKill(disk.rename),
    rm: failAfterKill(disk.rm),
  }
})

afterEach(() => {
  killCountdown.left = Number.POSITIVE_INFINITY
  vi.restoreAllMocks()
})

const fileHeaders: Readonly<Record<string, string>> = {
  jpg: '\xff\xd8\xff\xe0',
  png: '\x89PNG\r\n\x1a\n',
  gif: 'GIF89a',
  heic: '\0\0\0\x18ftypheic',
  unknown: 'nobody knows',
}

test.each([
  ['.jpg', '\xff\xd8\xff\xe1'],
  ['.png', '\x89PNG\r\n\x1a\n'],
  ['.webp', 'RIFF\x01\x02\x03\x04WEBP'],
  // A HEIC photo of an iPhone may begin with the general brand `mif1`.
  ['.heic', '\0\0\0\x18ftypmif1\0\0\0\0mif1heic'],
  ['.heif', '\0\0\0\x18ftypmif1\0\0\0\0mif1'],
  ['.bmp', 'BM\x01\x02'],
  [undefined, '\0\0\0\x18ftypmp42\0\0\0\0isom'],
  [undefined, '\xff\xd8\xff'],
])('detects the type of a picture by its first bytes: %s', (ending, head) => {
  expect(extensionFromBytes(Buffer.from(head, 'latin1'))).toBe(ending)
})

async function openLibrary() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const [db, files] = [locator.get(AppDb), locator.get(StoredPathResolver)]
  db.run('PRAGMA synchronous = OFF')
  const dailyCopy = locator.get(DailyCopy)
  const library = {
    db,
    dailyCopy,
    files,
    heic: locator.get(HeicJpgDisplayCache),
    unchangeableNames: new Set<string>(),
  }
  const job = { signal: new AbortController().signal, reportProgress: () => {} }
  const repairs = { folders: flattenMediaPaths, endings: fixExtensions, heic: convertHeicPhotos }
  return {
    db,
    files,
    locator,
    storage: createStorageApi(locator),
    fileOf: (path: string) => locator.get(DataFolders).formatImagePath(path),
    repair: (kind: ImageRepair) => repairs[kind](library, job),
  }
}

type Opened = Awaited<ReturnType<typeof openLibrary>>

const photo = fc.record({
  folder: fc.constantFrom('', '', 'image/', '/image/', 'x/', 'y/', 'x\\'),
  name: fc.constantFrom('a', 'b'),
  ending: fc.constantFrom('.jpg', '.jpeg', '.png', '.JPG', '.heic', '.heic', ''),
  content: fc.constantFrom('jpg', 'png', 'gif', 'heic', 'heic', 'unknown', 'missing'),
  entry: fc.constantFrom('here', 'there', 'binned'),
  hasKey: fc.boolean(),
  isStill: fc.boolean(),
})

const entries = ['here', 'there', 'binned']

async function fill(
  { db, fileOf }: Opened,
  photos: readonly (typeof photo extends fc.Arbitrary<infer P> ? P : never)[],
) {
  const keys: Record<string, string[]> = { here: [], there: [], binned: [] }
  for (const id of entries) db.add({ diaries: [rowOf.diary(id)] })
  for (const [position, { folder, name, ending, content, entry, hasKey, isStill }] of photos.entries()) {
    const picture = folder + name + ending
    const path = isStill ? `film ${position}.mp4` : picture
    if (db.row(diaryMediaTable, 'WHERE path = ?', path)) continue
    const key = hasKey ? `key ${position}` : path
    const media = DiaryMedia.of({
      name: '',
      path,
      mediaType: isStill ? 'video' : 'image',
      thumbnailPath: isStill ? picture : null,
      diary: entry,
      position,
      extraInfo: hasKey ? DiaryMediaExtra.of({ name: key }) : null,
    })
    db.insert(diaryMediaTable, DiaryMedia.toData(media))
    keys[entry]?.push(key)
    if (content === 'missing') continue
    await mkdir(dirname(fileOf(picture)), { recursive: true })
    await writeFile(fileOf(picture), `${fileHeaders[content]} of ${position}`, 'latin1')
  }
  for (const id of entries) {
    const event = JSON.stringify(keys[id]?.map((name) => ({ insert: { image: name } })))
    db.run('UPDATE vomo_diary_piece SET event = ? WHERE id = ?', event, id)
  }
  db.diaryPieceDao.markDiariesDeleted(['binned'], true, now())
  return keys
}

/** Replaces the real conversion of a HEIC photo, which takes a second. */
async function convertAtOnce(source: string): Promise<string> {
  const content = await readFile(source, 'latin1')
  if (!content.startsWith(`${fileHeaders.heic}`)) return source
  const target = `${source}-converted`
  await writeFile(target, content.replace(`${fileHeaders.heic}`, `${fileHeaders.jpg}`), 'latin1')
  return target
}

/** Returns what the user sees in the entries: the picture for each reference in the text. */
async function readPictures({ db, files }: Opened, keys: Readonly<Record<string, readonly string[]>>) {
  const found: Record<string, string> = {}
  for (const { id, medias } of db.diaryPieceDao.queryDiariesByIds(entries)) {
    for (const key of keys[id] ?? []) {
      const media = findMedia(medias, key)
      const file = media && (await files.find(media.thumbnailPath ?? media.path))
      // Ignores the header of the file, which changes when a photo is converted to JPEG.
      found[`${id}: ${key}`] = file ? (await readFile(file, 'latin1')).replace(/^.* of /s, '') : 'missing'
    }
    expect(medias).toHaveLength(keys[id]?.length ?? 0)
  }
  return found
}

test('keeps every photo in its place when a repair is killed, and after the clean-up', async () => {
  await fc.assert(
    fc.asyncProperty(
      fc.array(photo, { minLength: 1, maxLength: 9 }),
      fc.shuffledSubarray<ImageRepair>(['folders', 'endings', 'heic'], { minLength: 3 }),
      fc.nat(25),
      async (photos, order, lastChange) => {
        killCountdown.left = Number.POSITIVE_INFINITY
        const library = await openLibrary()
        const keys = await fill(library, photos)
        const { db, repair, storage, locator } = library
        vi.spyOn(locator.get(HeicJpgDisplayCache), 'resolve').mockImplementation(convertAtOnce)
        const before = await readPictures(library, keys)
        for (const kind of order) {
          killCountdown.left = lastChange
          await repair(kind).catch(() => {})
          killCountdown.left = Number.POSITIVE_INFINITY
          expect(await readPictures(library, keys)).toEqual(before)
          // A repair may free a name for another picture, so it is repeated until there is nothing left to do.
          while ((await repair(kind)).changed > 0) {}
          expect(await readPictures(library, keys)).toEqual(before)
        }
        const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 40 * aDay)
        await storage.deleteNoUsedImage([])
        expect(await readPictures(library, keys)).toEqual(before)
        clock.mockRestore()
        db.close()
      },
    ),
    { numRuns: 25 },
  )
})

test('a failed repair keeps a picture that had the new name already, because a theme may show it', async () => {
  const { db, fileOf, repair } = await openLibrary()
  db.add({ diaries: [rowOf.diary('a')], medias: [rowOf.media('x/a.jpg', { diary: 'a' })] })
  await mkdir(fileOf('x'))
  for (const path of ['x/a.jpg', 'a.jpg']) await writeFile(fileOf(path), 'sea')
  vi.spyOn(db, 'transaction').mockImplementationOnce(() => {
    throw new Error('disk full')
  })
  await expect(repair('folders')).rejects.toThrow('disk full')
  expect(existsSync(fileOf('a.jpg'))).toBe(true)
})

test('restores a lost diary with all pictures that a repair has renamed', async () => {
  const library = await openLibrary()
  const own = { folder: '', name: 'a', ending: '.jpg', content: 'png', entry: 'here', hasKey: false } as const
  const keys = await fill(library, [
    { ...own, isStill: false },
    { ...own, name: 'b', isStill: true },
  ])
  const before = await readPictures(library, keys)
  const { locator, db, repair } = library
  await locator.get(DailyCopy).make()
  expect(await repair('endings')).toMatchObject({ changed: 2 })
  db.close()
  locator.forget(AppDb)
  await rm(db.path)
  expect(await readPictures({ ...library, db: locator.get(AppDb) }, keys)).toEqual(before)
})

test('gives the same photos the same names on two devices', async () => {
  const libraries = [await openLibrary(), await openLibrary()] as const
  const paths = ['x/a.jpg', 'y/a.jpg']
  for (const [index, { db, repair }] of libraries.entries()) {
    const medias = paths.map((path, position) => {
      const updateTime = (position * aDay) as Instant
      return rowOf.media(path, { diary: 'a', extra: JSON.stringify({ name: path }), updateTime })
    })
    db.add({ diaries: [rowOf.diary('a')], medias: index === 0 ? medias : medias.toReversed() })
    await repair('folders')
  }
  const [phone, tablet] = libraries.map(({ db }) => db) as [AppDb, AppDb]
  await mergeAllDevices([phone, tablet])
  for (const db of [phone, tablet]) {
    const medias = db.diaryPieceDao.queryDiaryById('a')?.medias ?? []
    expect(medias.map(mediaKeyOf).toSorted()).toEqual(paths)
  }
})

test('converts HEIC photos to JPEG in their entries, and keeps other files', async () => {
  const { db, fileOf, repair, storage } = await openLibrary()
  db.add({
    diaries: [rowOf.diary('a', { image: 'photo.heic,other.jpg' })],
    medias: ['photo.heic', 'torn.heic', 'other.jpg'].map((path) => rowOf.media(path, { diary: 'a' })),
  })
  await copyFile(heicPhoto, fileOf('photo.heic'))
  await writeFile(fileOf('torn.heic'), 'torn')
  await writeFile(fileOf('other.jpg'), '\xff\xd8\xff\xe0', 'latin1')
  expect(await repair('heic')).toEqual({ examined: 3, changed: 1, skipped: 1 })
  const [entry] = db.diaryPieceDao.queryDiariesByIds(['a'])
  expect(entry?.medias.map(({ path }) => path).sort()).toEqual(['other.jpg', 'photo.jpg', 'torn.heic'])
  expect(entry?.image).toBe('photo.jpg,other.jpg')
  const { length } = await readFile(fileOf('photo.jpg'))
  expect(db.row(diaryMediaTable, 'WHERE path = ?', 'photo.jpg')?.size).toBe(length)
  expect(await repair('heic')).toMatchObject({ changed: 0 })

  // A device that was offline, or a backup of the diary, may still refer to the old file. So the file is kept for some time.
  const start = Date.now()
  const clock = vi.spyOn(Date, 'now')
  for (const [days, isThere] of [
    [20, true],
    [40, false],
  ] as const) {
    clock.mockReturnValue(start + days * aDay)
    await storage.deleteNoUsedImage([])
    expect([existsSync(fileOf('photo.heic')), existsSync(fileOf('photo.jpg'))]).toEqual([isThere, true])
  }
})
