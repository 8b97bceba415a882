/*
 * Runs the thumbnail repair through the media API on a temporary home folder with real files and
 * rows. One test goes through repair, storing and a second repair in turn, and each step builds on
 * the rows and files that the earlier ones left.
 */
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { createMediaApi } from '#core/media/create_media_api.ts'
import { setupLocator } from '#core/setup_locator.ts'

/** Returns the content of a file that begins like a JPEG. */
const picture = (content: string) => Buffer.from(`\xff\xd8\xff\xe0${content}`, 'latin1')

test('moves thumbnails of earlier versions to the pictures, and lists videos without one', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const [media, db, images] = [createMediaApi(locator), locator.get(AppDb), join(home, 'documents/image')]
  await mkdir(join(home, 'documents/old'))
  await writeFile(join(home, 'documents/old/moved.jpeg'), picture('moved'))
  // Has no picture header, so it can't count as a source. The repair takes over its name just
  // because the image folder has such a file.
  await writeFile(join(images, 'synced.jpeg'), 'synced')
  await mkdir(join(home, 'documents/error'))
  await writeFile(join(home, 'documents/error/2026-01-01.txt'), 'what went wrong')
  await writeFile(join(home, 'support/secrets.json'), '{}')
  // Only paths with a folder that aren't web links are repaired, so `new.mp4`, `web.mp4` and
  // `none.mp4` are left out.
  const stored = {
    'moved.mp4': join(home, 'documents/old/moved.jpeg'),
    'synced.mp4': '/data/user/0/diary/cache\\synced.jpeg',
    'lost.mp4': '/data/user/0/diary/cache/lost.jpeg',
    'foreign.mp4': join(home, 'support/secrets.json'),
    'hostile.mp4': join(home, 'documents/error/2026-01-01.txt'),
    'gone.mp4': '/data/user/0/diary/cache/gone.jpeg',
    'new.mp4': 'new.jpeg',
    'web.mp4': 'https://example.org/web.jpeg',
    'none.mp4': null,
  }
  for (const [path, thumbnailPath] of Object.entries(stored)) {
    const video = DiaryMedia.of({ name: path, path, mediaType: 'video', thumbnailPath })
    db.insert(diaryMediaTable, DiaryMedia.toData(video))
    // Without its film on this device, `gone.mp4` is neither counted as found nor listed as
    // lacking a thumbnail.
    if (path !== 'gone.mp4') await writeFile(join(images, path), path)
  }
  const thumbnailOf = (path: string) => db.row(diaryMediaTable, 'WHERE path = ?', path)?.thumbnailPath

  const { found, withoutThumbnail } = await media.repairThumbnails()
  expect([found, [...withoutThumbnail].sort()]).toEqual([2, ['foreign.mp4', 'hostile.mp4', 'lost.mp4']])
  expect(await media.videosWithoutThumbnail()).toEqual(['none.mp4'])
  // The first two rows now hold bare names, and the other seven keep what they had.
  expect(Object.keys(stored).map(thumbnailOf)).toEqual([
    'moved.jpeg',
    'synced.jpeg',
    ...Object.values(stored).slice(2),
  ])
  // The header bytes aren't valid UTF-8, so only the end of the text is compared.
  expect(await readFile(join(images, 'moved.jpeg'), 'utf8')).toMatch(/moved$/)

  await mkdir(join(home, 'tmp/picked'), { recursive: true })
  const made = join(home, 'tmp/picked/thumbnail_lost.mp4.jpeg')
  await writeFile(made, picture('still'))
  await media.storeThumbnail('lost.mp4', made)
  expect(thumbnailOf('lost.mp4')).toBe('thumbnail_lost.mp4.jpeg')
  // `lost.mp4` now has a name without a folder, so the repair no longer selects it.
  expect(await media.repairThumbnails()).toEqual({
    found: 0,
    withoutThumbnail: ['foreign.mp4', 'hostile.mp4'],
  })

  // This picked file has the same name as the thumbnail of another video.
  await mkdir(join(home, 'tmp/picked/again'))
  await writeFile(join(home, 'tmp/picked/again/moved.jpeg'), picture('another'))
  await media.storeThumbnail('none.mp4', join(home, 'tmp/picked/again/moved.jpeg'))
  // `moved.jpeg` exists with other content, so the copy gets a free name instead of replacing it.
  expect(thumbnailOf('none.mp4')).toBe('moved (2).jpeg')

  // The entry was moved to the recycle bin while the thumbnail of its video was created. The video's row must keep its update
  // time, by which it is restored.
  db.update(diaryMediaTable, { deleted: true }, 'path = ?', 'new.mp4')
  const binned = db.row(diaryMediaTable, 'WHERE path = ?', 'new.mp4')
  await media.storeThumbnail('new.mp4', made)
  // The whole row is compared, so its thumbnail must still be `new.jpeg` too.
  expect(db.row(diaryMediaTable, 'WHERE path = ?', 'new.mp4')).toEqual(binned)
})
