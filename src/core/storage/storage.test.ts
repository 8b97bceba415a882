/*
 * Exercises the storage API against a real temporary home folder and database. One test fills
 * folders, measures them and then clears them, while a job runs and after it has ended. The other
 * saves entries and files, and follows which files count as unused and which of them a deletion
 * takes away. Both start from a storage of their own, so the order of the tests doesn't matter.
 */
import { readdir, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { sampleDiary } from '#common/records/entries/sample_diary.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { now } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { Recordings } from '#core/recordings/recordings.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createStorageApi } from './create_storage_api.ts'

async function openStorage() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  return { home, locator, db: locator.get(AppDb), storage: createStorageApi(locator) }
}

test('folders of past work can go, and nothing else, nor while somebody works there', async () => {
  const { home, locator, storage } = await openStorage()
  await storage.measure()
  const put = (path: string) => writeFile(join(home, path), 'x'.repeat(2048))
  await Promise.all(['documents/export/a.zip', 'documents/image/a.jpg', 'cache/still'].map(put))
  await locator.get(Recordings).begin()
  locator.get(Recordings).end()
  const { database, folders, others, report } = await storage.measure()
  expect(database).toBeGreaterThan(10_000)
  // The x's are one byte long, so a file holds 2048 bytes. The report below shows the same number
  // as 2.0KB.
  expect([folders.export, folders.image.bytes, folders.cache.bytes]).toEqual([
    { name: 'export', bytes: 2048 },
    2048,
    2048,
  ])
  expect(others.map(({ name }) => name)).toContain('record')
  // The unescaped dot before a folder name stands for the path separator, so the pattern fits both
  // / and \.
  expect(report).toMatch(/^Total: .*\nDocuments: .*\(.documents\)\nCache: 2\.0KB\(.cache\)\nSupport: .*\n$/)

  // The promise has no way to resolve and rejects on abort, so the job keeps running until it is
  // cancelled below.
  const job = locator.get(Jobs).start({ name: 'export' }, ({ signal }) => {
    return new Promise((_, reject) => signal.addEventListener('abort', reject))
  })
  await expect(storage.clear('export')).rejects.toMatchObject({ reason: 'errorBusy' })
  locator.get(Jobs).cancel(job.id)
  // Cancelling sends the abort signal, but the job may end a moment later. The call is therefore
  // repeated until it stops throwing.
  await vi.waitFor(() => storage.clear('export'))
  for (const name of ['record', 'image', '../support', 'db.sqlite']) await storage.clearOther(name)
  const after = await storage.measure()
  expect([after.folders.export.bytes, after.folders.image.bytes]).toEqual([0, 2048])
  expect(after.others).toContainEqual({ name: 'record', bytes: 0 })
  // A name with ../ must not lead out of the documents folder, so the support folder still has its
  // content.
  expect(await readdir(join(home, 'support'))).not.toEqual([])
})

test('unused are files that no entry has, also none in the recycle bin', async () => {
  const { db, storage } = await openStorage()
  const write = (id: string, ...names: string[]) => {
    const medias = names.map((name) => DiaryMedia.of({ name, path: name, mediaType: 'image' }))
    return db.diaryPieceDao.saveDiary({ ...sampleDiary(id), id, medias }, null)
  }
  const entry = write('entry', 'kept.jpg', 'taken out.jpg')
  write('binned', 'binned.jpg')
  // Saving the entry again with its first media takes out the second one. The earlier state goes
  // along as the second argument.
  db.diaryPieceDao.saveDiary({ ...entry, medias: entry.medias.slice(0, 1) }, entry)
  db.diaryPieceDao.markDiariesDeleted(['binned'], true, now())
  const files = ['kept.jpg', 'taken out.jpg', 'binned.jpg', 'never.mp4']
  for (const name of files) await writeFile(join(db.imageFolder, name), name)
  expect(await storage.unusedFiles()).toEqual([])

  // The new spy still passes the inner call on to the real clock. After that, Date.now stands
  // still about 67 minutes ahead.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 4_000_000)
  // Sets the modification time to one second after the epoch, so this file comes last when sorted
  // newest first.
  await utimes(join(db.imageFolder, 'never.mp4'), 1, 1)
  const unused = await storage.unusedFiles()
  expect(unused.map(({ path, mediaType }) => [path, mediaType])).toEqual([
    ['taken out.jpg', 'image'],
    ['never.mp4', 'video'],
  ])
  // Neither path is among the unused files, so both requests must leave the disk as it is.
  await storage.deleteUnused(['kept.jpg', '../db.sqlite'])
  await storage.deleteNoUsedImage()
  // The file that was taken out is gone because an entry once had it. No entry ever had never.mp4,
  // so it has to be named explicitly below.
  expect((await readdir(db.imageFolder)).sort()).toEqual(['binned.jpg', 'kept.jpg', 'never.mp4'])
  await storage.deleteUnused(['never.mp4'])
  expect(await readdir(db.imageFolder)).not.toContain('never.mp4')
  vi.restoreAllMocks()
})
