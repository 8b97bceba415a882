/*
 * Checks how picked files get into the image folder, with a real home folder and database instead
 * of mocks. Each test opens a fresh home, writes files to `tmp/picked`, saves them through the
 * media API, and compares the returned paths with the files on disk. Steps within a test build on
 * each other: a stored file or an inserted row decides which name the next save gets.
 */
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createMediaApi } from './create_media_api.ts'

/**
 * The month counts from 0, so this is 6 May, which generated names show as `2024_5_6`.
 */
const time = new Date(2024, 4, 6, 23, 30).getTime() as Instant

/** `pick` creates a file in the folder of picked files. */
async function openMedia() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const media = createMediaApi(locator)
  const images = join(home, 'documents/image')
  await mkdir(join(home, 'tmp/picked'))
  return {
    home,
    media,
    images,
    db: () => locator.get(AppDb),
    // By default the content is the name, so reading a copy tells which file it was made from.
    pick: async (name: string, content = name) => {
      const path = join(home, 'tmp/picked', name)
      // The previous picked file is deleted and not overwritten, because the diary may have a hard link to it.
      await rm(path, { force: true })
      await writeFile(path, content)
      return path
    },
    save: (values: Partial<DiaryMedia>) =>
      media.saveToLocal(DiaryMedia.of({ name: 'a', path: '', mediaType: 'image', ...values }), time),
    contentOf: (name: string | null) => readFile(join(images, String(name)), 'utf8'),
  }
}

test('copies a picked file under its given name, or under a name with the date', async () => {
  const { pick, save, contentOf } = await openMedia()
  const extraInfo = (name: string) => DiaryMediaExtra.of({ name })
  // The first two rounds differ in content, so the second `lake.jpg`, left after `../../` is
  // dropped, can't reuse the first copy and gets `(2)`. The empty name makes `saveToLocal`
  // generate one with the extension of `a.tar.gz`, which is `.gz`.
  for (const [name, wanted] of [
    ['lake.jpg', /^lake\.jpg$/],
    ['../../lake.jpg', /^lake \(2\)\.jpg$/],
    ['', /^2024_5_6_\d+\.gz$/],
  ] as const) {
    const path = await pick('a.tar.gz', name)
    const saved = await save({ path: path.replaceAll('/', '\\'), extraInfo: extraInfo(name), position: 3 })
    expect(saved).toMatchObject({ path: expect.stringMatching(wanted), position: 3, thumbnailPath: null })
    expect(await contentOf(saved.path)).toBe(name)
  }
  // A leading dot starts no extension, so the generated name for `.bashrc` ends with digits.
  expect((await save({ path: await pick('.bashrc') })).path).toMatch(/_\d+$/)
})

test('copies no stored files, web pictures or files outside the diary', async () => {
  const { home, images, save } = await openMedia()
  // This file exists inside the home folder, so only the refusal of its path keeps it from being
  // copied.
  await writeFile(join(home, 'support/secrets.json'), '{}')
  for (const path of [
    'https://a.org/b.jpg',
    'lake.jpg',
    'image/lake.jpg',
    '/etc/hostname',
    join(home, 'support/secrets.json'),
    '/data/user/0/app/cache/photo.jpg',
    'C:\\Users\\ann\\photo.jpg',
    '/image/not_here_yet.jpg',
  ]) {
    // The thumbnail path stays too, because `saveToLocal` returns the media before it looks at the
    // thumbnail if the main file wasn't copied.
    const media = { path, thumbnailPath: '/etc/hostname', mediaType: 'video' } as const
    expect(await save(media)).toMatchObject(media)
  }
  expect(await readdir(images)).toEqual([])
})

test('creates no second copy when a save is repeated, but one for another entry', async () => {
  const { home, images, pick, save, db } = await openMedia()
  const path = await pick('lake.jpg')
  const media = { path, extraInfo: DiaryMediaExtra.of({ name: '2024_lake.jpg' }), diary: 'a' }
  const [first, again] = [await save(media), await save(media)]
  expect([first.path, again.path]).toEqual(['2024_lake.jpg', '2024_lake.jpg'])

  // With this row the name belongs to entry `a`, so entry `b` gets its own file although the
  // content is the same.
  db().insert(diaryMediaTable, DiaryMedia.toData(first))
  expect((await save({ ...media, diary: 'b' })).path).toBe('2024_lake (2).jpg')
  // After a restart the picked file is gone. The page repeats its save, because it may not know yet that the save has
  // succeeded.
  await rm(join(home, 'tmp/picked'), { recursive: true })
  expect((await save(media)).path).toBe('2024_lake.jpg')
  expect((await readdir(images)).sort()).toEqual(['2024_lake (2).jpg', '2024_lake.jpg'])

  // If the core is killed when it has just begun to copy a file, an empty file remains.
  await writeFile(join(images, '2024_lake.jpg'), '')
  // An empty file doesn't pass as the finished copy. The save tries to copy again and fails
  // because the picked file is gone.
  await expect(save(media)).rejects.toThrow('ENOENT')
})

test('copies the thumbnail of a video and the video of a live photo', async () => {
  const { pick, save, contentOf } = await openMedia()
  const path = await pick('a.mp4')
  const video = await save({ mediaType: 'video', path, thumbnailPath: await pick('still.jpeg') })
  expect(video.thumbnailPath).toMatch(/^2024_5_6_.*still\.jpeg$/)
  expect(await contentOf(video.thumbnailPath)).toBe('still.jpeg')

  const gone = join(path, '../gone.jpeg')
  // A missing thumbnail is tolerated only for a video. The missing video of a live photo, or a
  // missing main file, makes the save fail.
  expect((await save({ mediaType: 'video', path, thumbnailPath: gone })).thumbnailPath).toBe(gone)
  await expect(save({ mediaType: 'livePhoto', path, thumbnailPath: gone })).rejects.toThrow('ENOENT')
  await expect(save({ path: gone })).rejects.toThrow('ENOENT')
})

test('replaces no background by another one with the same name', async () => {
  const { home, media, pick } = await openMedia()
  const saveBackground = async (content: string) => media.saveHomeBackground(await pick('image.jpg', content))
  // The awaits run in order. `ridge` finds `image.jpg` taken by other content and gets a new name,
  // while the second `lake` matches the first copy and reuses it.
  const [first, second, again] = [
    await saveBackground('lake'),
    await saveBackground('ridge'),
    await saveBackground('lake'),
  ]
  expect([first, again]).toEqual(['homeBackground/image.jpg', 'homeBackground/image.jpg'])
  expect(await readFile(join(home, 'documents', first), 'utf8')).toBe('lake')
  expect(await readFile(join(home, 'documents', second), 'utf8')).toBe('ridge')
  // A picture that is already stored, or that is on the web, isn't copied.
  expect(await media.saveHomeBackground(second)).toBe(second)
  expect(await media.saveHomeBackground('https://example.org/a.jpg')).toBe('https://example.org/a.jpg')
})
