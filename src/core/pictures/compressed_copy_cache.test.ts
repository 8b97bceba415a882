/*
 * Checks with real picture files how compressed copies are made, used for thumbnails and deleted.
 * Each test opens its own empty diary, puts files into its image folder, and then compares the
 * returned paths with what lies in the cache folder. The steps within a test build on each other,
 * because a copy or failure marker left by one call decides what the next call returns.
 */
import { readdir, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { previewEntry } from '#common/records/entries/settings_preview_entries.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { createMediaApi } from '#core/media/create_media_api.ts'
import { ImageCompressHelper } from './compressed_copy_cache.ts'
import { DisplayFileResolver } from './display_file_resolver.ts'
import { drawPhoto, drawPlain, openEmptyDiary } from './test_pictures.ts'

test('creates one smaller copy of a large photo, and thumbnails from this copy', async () => {
  const { locator, images, cache } = await openEmptyDiary()
  const copies = locator.get(ImageCompressHelper)
  const lake = await drawPhoto(join(images, 'lake.jpg'), 2400, 1800)
  const copy = join(cache, 'lake.jpg')
  expect(copies.isCompressImageExists('lake.jpg')).toBe(false)
  // Both spellings lead to the same source file, so the overlapping calls must end with one and
  // the same copy.
  const both = Promise.all([copies.compressImage('lake.jpg'), copies.compressImage('image/lake.jpg')])
  expect(await both).toEqual([copy, copy])
  expect(copies.isCompressImageExists('lake.jpg')).toBe(true)
  // The copy must cover 1920 x 1080, so the scale is the larger of 1920/2400 = 0.8 and 1080/1800 =
  // 0.6, which gives 1920 x 1440.
  expect((await sharp(copy).metadata()).width).toBe(1920)
  expect((await stat(copy)).size).toBeLessThan((await stat(lake)).size)

  // Painting the copy red shows later whether a thumbnail came from the copy or from the original.
  await drawPlain(copy, 1920, 1440, 'red')
  const display = locator.get(DisplayFileResolver)
  const isRed = async (width: number, isBest: boolean) => {
    const thumbnail = await display.fileFor(lake, { width, height: 0 }, isBest)
    return (await sharp(thumbnail).stats()).dominant.r > 200
  }
  // Only the first is made from the copy. `isBest` bypasses it, and 2048 px is wider than its 1920
  // px, so the original is used.
  expect([await isRed(300, false), await isRed(300, true), await isRed(2048, false)]).toEqual([
    true,
    false,
    false,
  ])

  // `copyOf` ignores a copy of 0 bytes, so the next call has to create it again.
  await writeFile(copy, '')
  expect(await copies.compressImage('lake.jpg')).toBe(copy)
  expect((await stat(copy)).size).toBeGreaterThan(0)
})

test('deletes the cached files of a photo deleted for good', async () => {
  const { locator, images, cache } = await openEmptyDiary()
  const { diaryPieceDao } = locator.get(AppDb)
  const display = locator.get(DisplayFileResolver)
  const medias = [DiaryMedia.of({ name: 'lake', path: 'lake.jpg', mediaType: 'image' })]
  diaryPieceDao.saveDiary({ ...previewEntry(''), id: 'a', medias }, null)
  for (const name of ['lake.jpg', 'hut.jpg']) {
    const picture = await drawPhoto(join(images, name), 2400, 1800)
    await locator.get(ImageCompressHelper).compressImage(name)
    for (const isBest of [true, false]) await display.fileFor(picture, { width: 300, height: 0 }, isBest)
  }
  const files = async () => {
    const all = await readdir(cache, { recursive: true, withFileTypes: true })
    return all.filter((entry) => entry.isFile()).length
  }
  // Two photos with three files each: the copy, a thumbnail made from it, and a thumbnail made
  // from the original.
  expect(await files()).toBe(6)
  diaryPieceDao.markDiariesDeleted(['a'], true, now())
  diaryPieceDao.deleteDiariesForGood(['a'], now())
  // The files disappear some time after the synchronous database calls, hence the polling. The
  // three files of hut.jpg stay, as no deleted entry refers to it.
  await expect.poll(files).toBe(3)
  expect(await readdir(cache)).toContain('hut.jpg')
})

test('shows the original if a copy would not be smaller', async () => {
  const { home, locator, images, cache } = await openEmptyDiary()
  const copies = locator.get(ImageCompressHelper)
  const small = await drawPlain(join(images, 'small.png'), 900, 900)
  const broken = join(images, 'broken.jpg')
  // 200,000 bytes exceed the limit of 153,600, so the file gets as far as the decoder and fails
  // there.
  await writeFile(broken, 'x'.repeat(200_000))
  expect(await copies.compressImage('small.png')).toBe(small)
  expect(await copies.compressImage('broken.jpg')).toBe(broken)
  expect(await readdir(join(cache, 'CompressFailed'))).toEqual(['broken.jpg.failed', 'small.png.failed'])
  // A failure marker doesn't count as a copy here, although it stops further attempts.
  expect(copies.isCompressImageExists('small.png')).toBe(false)

  // The marker depends only on the file name, so even new content under this name isn't compressed
  // until the marker is removed.
  await drawPhoto(small, 900, 900)
  expect(await copies.compressImage('small.png')).toBe(small)
  await rm(join(cache, 'CompressFailed/small.png.failed'))
  expect(await copies.compressImage('small.png')).toBe(join(cache, 'small.png'))

  for (const path of ['', 'https://a.org/b.jpg', 'dance.Gif']) {
    expect(await copies.compressImage(path)).toBe(path)
  }
  for (const path of ['missing.jpg', '/etc/hostname', '../../support/secrets.json']) {
    expect(await copies.compressImage(path)).toBe('')
  }
  // An avatar may have the same name as a photo, but must not get the photo's compressed copy.
  await locator.get(ImageCompressHelper).compressImage('small.png')
  const avatar = await drawPhoto(join(home, 'tmp/small.png'), 900, 900)
  // The copy's path is built from the base name alone, so only the check of the folder keeps the
  // two pictures apart.
  expect(copies.copyOf(avatar)).toBeUndefined()
})

test('compresses all photos of the diary, and skips missing and damaged ones', async () => {
  const { locator, images, cache } = await openEmptyDiary()
  const [db, jobs] = [locator.get(AppDb), locator.get(Jobs)]
  for (const name of ['lake.jpg', 'deleted.jpg', 'still.jpeg']) await drawPhoto(join(images, name), 900, 600)
  await writeFile(join(images, 'broken.jpg'), 'broken'.repeat(40_000))
  for (const media of [
    { path: 'lake.jpg' },
    { path: 'deleted.jpg', deleted: true },
    { path: 'broken.jpg' },
    { path: 'missing.jpg' },
    { path: '/etc/hostname' },
    { path: 'https://example.org/web.jpg' },
    { path: 'film.mp4', mediaType: 'video', thumbnailPath: 'still.jpeg' },
    { path: 'film without still.mp4', mediaType: 'video' },
    { path: 'sound.wav', mediaType: 'audio' },
  ] as const)
    db.insert(diaryMediaTable, DiaryMedia.toData(DiaryMedia.of({ name: '', mediaType: 'image', ...media })))
  createMediaApi(locator).compressAll()
  await vi.waitFor(() => expect(jobs.list()).toMatchObject([{ kind: 'compress', status: 'done' }]))
  // Deleted, missing and web pictures leave nothing behind. The damaged photo leaves only its
  // marker in CompressFailed, and the video contributes its still.
  expect((await readdir(cache)).sort()).toEqual(['CompressFailed', 'lake.jpg', 'still.jpeg'])
})
