/*
 * Tests the storage functions against a complete core in a temporary folder, with a real database
 * and real files. One test measures and clears folders, the other searches for media files that
 * nothing refers to. Both also start a job that never finishes by itself, to show that deleting is
 * refused while it runs.
 */
import { readdir, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { previewEntry } from '#common/records/entries/settings_preview_entries.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { Recordings } from '#core/recordings/recordings.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createStorageApi } from './create_storage_api.ts'

/**
 * The storage functions come from the same locator that the tests use, so jobs and settings
 * changed through it affect them.
 */
async function openStorage() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  return { home, locator, db: locator.get(AppDb), storage: createStorageApi(locator) }
}

test('clears only folders that are no longer needed, and none that a job uses', async () => {
  const { home, locator, storage } = await openStorage()
  await storage.measure()
  const writeTestFile = (path: string) => writeFile(join(home, path), 'x'.repeat(2048))
  await Promise.all(['documents/export/a.zip', 'documents/image/a.jpg', 'cache/still'].map(writeTestFile))
  // `writeFile` creates no folders, so the one for error logs must exist before the next line.
  await locator.get(PathHelper).localErrorDir()
  await writeTestFile('documents/error/2026-01-01.log')
  // The first recording belongs to an entry that isn't saved yet, so it must not be deleted.
  const recordings = [await locator.get(Recordings).begin(), await locator.get(Recordings).begin()]
  locator.get(Recordings).end()
  await Promise.all(['documents/old.zip', 'documents/db.damaged.1.sqlite'].map(writeTestFile))
  const { database, folders, others, report } = await storage.measure()
  expect(database).toBeGreaterThan(10_000)
  expect([folders.export, folders.image.bytes, folders.cache.bytes]).toEqual([
    { name: 'export', bytes: 2048 },
    2048,
    2048,
  ])
  // Known folders such as `export` and `image` are reported separately and don't appear here. A
  // damaged database is listed, but can't be deleted.
  expect(others.map(({ name, isDeletable }) => [name, isDeletable]).sort()).toEqual([
    ['db.damaged.1.sqlite', false],
    ['error', true],
    ['old.zip', true],
    ['record', true],
  ])
  expect(report).toMatch(/^Total: .*\nDocuments: .*\(.documents\)\nCache: 2\.0KB\(.cache\)\nSupport: .*\n$/)

  // This job ends only when it is aborted, so it is certainly running during the next check.
  const job = locator.get(Jobs).start({ name: 'export' }, ({ signal }) => {
    return new Promise((_, reject) => signal.addEventListener('abort', reject))
  })
  await expect(storage.clear('export')).rejects.toMatchObject({ reason: 'errorAtWork' })
  locator.get(Jobs).cancel(job.id)
  // A cancelled job may take a moment to end, so clearing is repeated until it is no longer
  // refused.
  await vi.waitFor(() => storage.clear('export'))
  // The sync folder lies inside `documents/backup`, so clearing that folder would delete the
  // user's synced data.
  const preference = SyncPreference.of({ localSyncDir: join(home, 'documents/backup/mine') })
  locator.get(KeyValueStore).put('sync_preference', SyncPreference.toJsonText(preference))
  await expect(storage.clear('backup')).rejects.toMatchObject({ reason: 'errorHoldsBackup' })
  const unsaved = [JSON.stringify({ path: recordings[0] })]
  // Besides the listed names, this tries a known folder, a path that leads out of the documents,
  // and files of the open database. These calls must resolve too, but change nothing.
  for (const name of [
    ...others.map((other) => other.name),
    'image',
    '../support',
    'db.sqlite',
    'db.sqlite-shm',
  ]) {
    await storage.clearOther(name, unsaved)
  }
  const after = await storage.measure()
  expect([after.folders.export.bytes, after.folders.image.bytes]).toEqual([0, 2048])
  // `old.zip` is gone, while `error` stays as an empty folder. `record` still has bytes because of
  // the recording that the unsaved entry names.
  expect(after.others.map(({ name, bytes }) => [name, bytes > 0]).sort()).toEqual([
    ['db.damaged.1.sqlite', true],
    ['error', false],
    ['record', true],
  ])
  expect(await readdir(join(home, 'documents/record'))).toEqual([basename(recordings[0] ?? '')])
  expect(await readdir(join(home, 'documents'))).toContain('db.sqlite-shm')
  expect(await readdir(join(home, 'support'))).not.toEqual([])
})

test('finds only files that nothing in the diary uses or may restore', async () => {
  const { db, locator, storage } = await openStorage()
  // Saves an entry whose media use the same text as name and path, and returns it as saved.
  const write = (id: string, ...names: string[]) => {
    const medias = names.map((name) => DiaryMedia.of({ name, path: name, mediaType: 'image' }))
    return db.diaryPieceDao.saveDiary({ ...previewEntry(id), id, medias }, null)
  }
  const entry = write('entry', 'kept.jpg', 'out.jpg', 'Of template.jpg', 'In other case.JPG')
  write('binned', 'binned.jpg')
  const { medias } = entry
  // Saves the entry again with only `kept.jpg` and `In other case.JPG`. From now on `out.jpg` is a
  // removed picture, and `Of template.jpg` is needed only by the template below.
  db.diaryPieceDao.saveDiary({ ...entry, medias: medias.filter(({ path }) => /kept|case/.test(path)) }, entry)
  db.diaryPieceDao.markDiariesDeleted(['binned'], true, now())
  // The group is JSON text inside other JSON, and names its media by key instead of path. The
  // search must find it there as well.
  const group = JSON.stringify({ mediaKeys: ['Of template.jpg'] })
  const template = JSON.stringify([{ insert: { 'media-group': group } }])
  const time = now()
  db.diaryTemplateDao.addTemplate({
    id: 'trip',
    title: 'Trip',
    template,
    position: 0,
    deleted: false,
    createTime: time,
    updateTime: time,
  })
  locator.get(KeyValueStore).put('diary_draft', JSON.stringify({ medias: [{ path: 'of draft.jpg' }] }))
  // One name differs from its entry only in case, `.jpg` instead of `.JPG`, and must still count
  // as used.
  const needed = [
    'kept.jpg',
    'In other case.jpg',
    'binned.jpg',
    'Of template.jpg',
    'of draft.jpg',
    'unsaved.jpg',
  ]
  for (const name of [...needed, 'out.jpg', 'never.mp4']) await writeFile(join(db.imageFolder, name), name)
  // The path is nested in two layers of JSON and begins with `image/`, yet it must protect
  // `unsaved.jpg`.
  const unsaved = [JSON.stringify({ diary: JSON.stringify({ path: 'image/unsaved.jpg' }) })]
  const names = async () => (await storage.unusedFiles(unsaved)).map(({ path }) => path).sort()
  // `out.jpg` and `never.mp4` are unused already, but were written just now, and such new files
  // aren't reported.
  expect(await names()).toEqual([])

  // The clock stands still at the new time. A second call adds to the mocked time, so 2 and then
  // 31 days make 33 in total.
  const advanceClock = (days: number) => vi.spyOn(Date, 'now').mockReturnValue(Date.now() + days * aDay)
  advanceClock(2)
  // A picture that was removed from an entry is kept for a month, because it can still come back.
  expect(await names()).toEqual(['never.mp4'])
  advanceClock(31)
  expect(await names()).toEqual(['never.mp4', 'out.jpg'])

  const job = locator.get(Jobs).start({ name: 'import' }, ({ signal }) => {
    return new Promise((_, reject) => signal.addEventListener('abort', reject))
  })
  await expect(storage.deleteNoUsedImage(unsaved)).rejects.toMatchObject({ reason: 'errorAtWork' })
  locator.get(Jobs).cancel(job.id)
  // Paths from the caller aren't simply obeyed: the first file is in use, and the second path
  // leads out of the image folder.
  await storage.deleteUnused(unsaved, ['kept.jpg', '../db.sqlite'])
  await vi.waitFor(() => storage.deleteNoUsedImage(unsaved))
  // Only `out.jpg` was deleted. `never.mp4` is unused too, but this function leaves it, and it
  // goes only when `deleteUnused` names it.
  expect((await readdir(db.imageFolder)).sort()).toEqual([...needed, 'never.mp4'].sort())
  await storage.deleteUnused(unsaved, ['never.mp4'])
  expect((await readdir(db.imageFolder)).sort()).toEqual(needed.sort())
  vi.restoreAllMocks()
})
