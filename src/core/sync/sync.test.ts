/*
 * Runs whole syncs of test devices that share a temporary folder, then checks what the devices and
 * the folder contain. A change travels in two steps: its writer syncs to upload a snapshot and
 * photos, and a later sync of the other device merges them, so the order of the sync calls is part
 * of each scenario. Between the runs, tests disturb files, rows, the clock or the transfer
 * methods. A plain `sync()` is a manual run, while passing `syncIfDue()` starts an automatic one,
 * which may skip work. Clock offsets and spies on prototypes are global, so they are undone
 * through `onTestFinished`.
 */
import { randomBytes } from 'node:crypto'
import { existsSync } from 'node:fs'
import {
  copyFile,
  cp,
  mkdir,
  open,
  readdir,
  readFile,
  rename,
  rm,
  symlink,
  truncate,
  writeFile,
} from 'node:fs/promises'
import { basename, dirname, join } from 'node:path'
import Database from 'better-sqlite3'
import { expect, onTestFinished, test, vi } from 'vitest'
import { imageRepairJobKind } from '#common/jobs/image_repair_job.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { hasUnsyncedChangesKey } from '#common/records/sync/sync_job.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { S } from '#common/texts/s.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { repairDatabaseIfDamaged } from '#core/db/rescue/repair_database_if_damaged.ts'
import { bodyOf, rowOf } from '#core/db/test_diary.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { mountSmallDisk } from '#core/files/test_disk.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { archive } from '#core/files/zip_folder.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { readServiceKeys } from '#core/settings/service_keys.ts'
import { storeSyncPreference } from './control/store_sync_preference.ts'
import { LocalDeviceDataController } from './remote/local_folder/local_device_data_controller.ts'
import { testDevice } from './test_device.ts'

/** Creates a phone and a tablet that sync through the same folder. */
async function createSharedFolder() {
  // Both devices get the same preference. `Data` is the subfolder that a sync creates in the
  // chosen folder; a test that plants files there before the first sync has to create it itself.
  // `snapshots` reads the folder anew on each call and counts every zip file, including planted
  // ones.
  const folder = await testFolder()
  const preference = { localSync: true, localSyncDir: folder }
  const phone = await testDevice('Phone', { preference })
  const tablet = await testDevice('Tablet', { preference })
  const data = join(folder, 'Data')
  const snapshots = async () => (await readdir(data)).filter((name) => name.endsWith('.zip'))
  return { phone, tablet, data, snapshots }
}

const success = { succeeded: true }

test('syncs entries and photos of two devices through a folder', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea 海.jpg')
  expect(await phone.sync()).toMatchObject(success)
  // `toMatchObject` compares the length of arrays, so this also proves that the sync has left
  // exactly one job in the list.
  expect(phone.locator.get(Jobs).list()).toMatchObject([{ progress: { done: 1, total: 1 } }])
  // This second sync runs in the same second as the first. Its snapshot must not replace the first one or count as known.
  await phone.write('a', 'rain', 'sea 海.jpg')
  expect(await phone.sync()).toMatchObject(success)
  // The name contains a literal `%20`. If a path were decoded like a URL on the way, the photo
  // would arrive as `tea .jpg` and the check below would fail.
  await tablet.write('b', 'snow', 'tea%20.jpg')
  expect(await tablet.sync()).toMatchObject(success)
  // The page shows this progress while a snapshot is restored or another device transfers its diary.
  const step = expect.stringContaining('1/1 (100')
  expect(tablet.locator.get(Jobs).list()).toMatchObject([{ progress: { done: 1, total: 1, step } }])
  expect(await phone.sync()).toMatchObject(success)

  for (const { moods, image } of [phone, tablet]) {
    expect(moods()).toEqual(['a rain', 'b snow'])
    expect(await readFile(image('sea 海.jpg'), 'utf8')).toBe('sea 海.jpg')
    expect(await readFile(image('tea%20.jpg'), 'utf8')).toBe('tea%20.jpg')
  }
  // A sync works on its snapshots in this folder, so it must be empty after a successful run.
  expect(await readdir(join(phone.home, 'documents/sync'))).toEqual([])
})

test('follows no symbolic link out of the shared folder', async () => {
  const { phone, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'letter')
  await phone.write('b', 'rain', 'key')
  // Entry b still refers to the photo `key`, but its file is gone, so the sync has a reason to
  // fetch `key` from the shared folder.
  await rm(phone.image('key'))
  const others = await testFolder()
  await writeFile(join(others, 'key'), 'secret')
  await mkdir(data)
  // The link makes `Image/key` resolve to a file in a foreign folder. Following it would do harm
  // in both directions: the phone would download `secret` as its photo, and `letter` would be
  // uploaded into the foreign folder. The last two checks cover one direction each.
  await symlink(others, join(data, 'Image'))
  // The error message must say that a link leads out of the sync folder. The user may have created the link to keep the photos
  // on a larger disk.
  const message = expect.stringContaining(S.syncFolderLeadsOut)
  expect(await phone.sync()).toMatchObject({ succeeded: false, message })
  expect(existsSync(phone.image('key'))).toBe(false)
  expect(await readdir(others)).toEqual(['key'])
})

test('keeps a photo deleted although another device has renamed it', async () => {
  const { phone, tablet } = await createSharedFolder()
  // The content begins like a GIF although the names end in `.jpg`. That gives the repair of the
  // endings something to rename on the phone: `a.jpg` to `a.gif` and `b.jpg` to `b.gif`.
  for (const id of ['a', 'b']) await phone.write(id, 'sunny', `${id}.jpg`, 'GIF89a')
  for (const device of [phone, tablet]) expect(await device.sync()).toMatchObject(success)
  // A user isn't as fast as this test, so advance the clock by a minute.
  onTestFinished(() => setClockOffset(0))
  setClockOffset(aMinute)
  // Writing the entry without a photo deletes `a.jpg` on the tablet. The phone doesn't know this
  // yet when it renames the file, so the two changes conflict in the next syncs.
  await tablet.write('a', 'sunny')
  phone.api.media.repair('endings', [])
  const repair = () =>
    phone.locator
      .get(Jobs)
      .list()
      .find(({ kind }) => kind === imageRepairJobKind.name)
  // The repair runs in the background. Syncing before it is done could upload the old names and
  // miss the conflict.
  await vi.waitFor(() => expect(repair()).toMatchObject({ status: 'done', result: { changed: 2 } }))
  // The phone uploads its renamed photos first, the tablet merges them with its deletion and
  // uploads the result, and the phone then receives it. With fewer runs, the phone would still
  // show `a.gif`.
  for (const device of [phone, tablet, phone]) expect(await device.sync()).toMatchObject(success)
  for (const { db, image } of [phone, tablet]) {
    const medias = db.diaryPieceDao.queryDiariesByIds(['a', 'b']).flatMap((entry) => entry.medias)
    expect(medias.map(({ path }) => path)).toEqual(['b.gif'])
    expect(await readFile(image('b.gif'), 'utf8')).toBe('GIF89a')
  }
})

test('ignores a snapshot that another device deletes during the download', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  const { downloadFile } = LocalDeviceDataController.prototype
  const download = vi.spyOn(LocalDeviceDataController.prototype, 'downloadFile')
  onTestFinished(() => download.mockRestore())
  // Deletes the snapshot after the tablet has listed it but before the real download reads it. The
  // replacement applies to one call, so later downloads work normally.
  download.mockImplementationOnce(async function (this: LocalDeviceDataController, file, draft) {
    await rm(join(data, file.name))
    return downloadFile.call(this, file, draft)
  })
  expect(await tablet.sync()).toMatchObject(success)
  // A snapshot contains the whole database. Therefore the phone's next one brings entry a as well,
  // although the snapshot that first contained it is gone.
  await phone.write('b', 'rain', 'tea.jpg')
  await phone.sync()
  expect(await tablet.sync()).toMatchObject(success)
  expect(tablet.moods()).toEqual(['a sunny', 'b rain'])
})

test('repairs files that were transferred only in part', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.write('b', 'sunny', 'tea.jpg')
  await phone.sync()
  // Each photo is cut on one side and whole on the other: `sea.jpg` has 3 of its 7 bytes in the
  // folder, `tea.jpg` has 2 of 7 on the phone. The sync must upload the first and download the
  // second again. Copying in the wrong direction would destroy the last whole file.
  await truncate(join(data, 'Image/sea.jpg'), 3)
  await truncate(phone.image('tea.jpg'), 2)

  expect(await phone.sync()).toMatchObject(success)
  expect(await tablet.sync()).toMatchObject(success)
  for (const { image } of [phone, tablet]) {
    expect(await readFile(image('sea.jpg'), 'utf8')).toBe('sea.jpg')
    expect(await readFile(image('tea.jpg'), 'utf8')).toBe('tea.jpg')
  }
})

// `a boat` has 6 bytes, like `a mole`, while `a long mole` has 11. The cases of the same size show
// that the photos are told apart even if their sizes can't reveal the difference. The last column
// is the order of the first syncs by entry id; an empty one starts them together.
test.each([
  ['if the first device syncs first', 'a long mole', 'ab'],
  ['if the second device syncs first', 'a long mole', 'ba'],
  ['if both sync at the same time', 'a long mole', ''],
  ['of the same size, if the first device syncs first', 'a mole', 'ab'],
  ['of the same size, if the second device syncs first', 'a mole', 'ba'],
])('keeps two photos with the same name from two devices, %s', async (_, secondPhoto, order) => {
  const { phone, tablet } = await createSharedFolder()
  const photos = { a: 'a boat', b: secondPhoto }
  // The text embeds the photo by its name. It replaces the text that `write` has stored, so that
  // the test can check whether this reference survives a renaming.
  const event = JSON.stringify([{ insert: { image: '1.jpg' } }, { insert: '\n' }])
  for (const [device, id] of [[phone, 'a'] as const, [tablet, 'b'] as const]) {
    await device.write(id, 'sunny', '1.jpg', photos[id])
    device.db.update(diaryPiece, { event }, 'id = ?', id)
  }
  const both = order === 'ba' ? [tablet, phone] : [phone, tablet]
  if (order === '') await Promise.all(both.map((device) => device.sync()))
  // Three more rounds let a renaming by one device reach the other and come back. They must also
  // settle: a photo that was renamed again in each round could end up doubled or in the wrong
  // entry.
  for (const device of [...both, ...both, ...both]) expect(await device.sync()).toMatchObject(success)
  for (const { db, image } of both) {
    for (const [id, photo] of Object.entries(photos)) {
      const { medias = [] } = db.diaryPieceDao.queryDiaryById(id) ?? {}
      // The text still refers to the photo as "1.jpg", even if the sync has renamed its file.
      const path = findMedia(medias, '1.jpg')?.path ?? ''
      // The number of photos is compared along with the content, so an entry that shows both
      // photos fails as well as one that shows the wrong one.
      expect([medias.length, await readFile(image(path), 'utf8')]).toEqual([1, photo])
    }
  }
})

test.each([
  ['', {}],
  [' of unknown size', { size: 0 }],
  [' that is stored with its folder', { path: 'image/1.jpg' }],
])('keeps a photo%s when a different one with its name arrives before its entry', async (_, row) => {
  const { phone, tablet, data, snapshots } = await createSharedFolder()
  await phone.write('a', 'sunny', '1.jpg', 'a boat')
  await phone.sync()
  // Simulates a cloud client that copies the photo before the snapshot.
  const [snapshot = ''] = await snapshots()
  // Without its `.zip` ending, the snapshot is no longer found, while the phone's `1.jpg` stays in
  // `Image`. The tablet thus meets a file of 6 bytes with the name of its own photo of 11 bytes,
  // and no entry explains it yet.
  await rename(join(data, snapshot), join(data, 'later'))
  await tablet.write('b', 'rain', '1.jpg', 'a long mole')
  // Each case changes what the tablet's row says about its photo. With a size of 0, the row can't
  // tell the two files apart, and with `image/1.jpg`, its path differs from the plain file name in
  // the shared folder.
  tablet.db.update(diaryMediaTable, { updateTime: now(), ...row }, 'path = ?', '1.jpg')
  await tablet.sync()
  await rename(join(data, 'later'), join(data, snapshot))
  for (const device of [tablet, phone, tablet, phone]) expect(await device.sync()).toMatchObject(success)
  for (const { db, image } of [phone, tablet]) {
    for (const [id, photo] of [
      ['a', 'a boat'],
      ['b', 'a long mole'],
    ] as const) {
      const [media] = db.diaryPieceDao.queryDiaryById(id)?.medias ?? []
      // The stored path may include a folder, as in `image/1.jpg`, while the file lies directly in
      // the media folder. Hence only the last part of the path is used.
      expect(await readFile(image(basename(media?.path ?? '')), 'utf8')).toBe(photo)
    }
  }
})

// The sizes belong to the two photos: 6 bytes is `a boat` on this device, and 11 bytes is `a long
// mole` in the shared folder. The compressed copy must disappear whichever photo the row
// describes.
test.each([
  ['this device’s', 6],
  ['the other device’s', 11],
])(
  'shows no compressed copy of a photo in place of a different one with its name (%s entry)',
  async (_, size) => {
    const { phone, data } = await createSharedFolder()
    await phone.write('a', 'sunny', '1.jpg', 'a boat')
    // After an interrupted merge, the row can already belong to the other photo.
    phone.db.update(diaryMediaTable, { size }, "path = '1.jpg'")
    const copy = join(phone.home, 'cache/CacheImage/1.jpg')
    for (const [path, content] of [
      [copy, 'a small boat'],
      [join(data, 'Image/1.jpg'), 'a long mole'],
    ] as const) {
      await mkdir(dirname(path), { recursive: true })
      await writeFile(path, content)
    }
    expect(await phone.sync()).toMatchObject(success)
    // The name `1.jpg` now belongs to the photo from the folder. The cached `a small boat` was
    // made from the former one, so keeping it would show the wrong picture for this name.
    expect(await readFile(phone.image('1.jpg'), 'utf8')).toBe('a long mole')
    // The copy may be deleted a little after the sync has reported its result, so the test waits
    // for it.
    await vi.waitFor(() => expect(existsSync(copy)).toBe(false))
  },
)

test('shows an old photo only once although its file differs between two devices', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny', '1.jpg', 'a boat')
  // Turns the row into one of an old photo: its path includes the folder, and the size of 0 says
  // nothing about the file.
  phone.db.update(diaryMediaTable, { path: 'image/1.jpg', size: 0 }, "path = '1.jpg'")
  for (const device of [phone, tablet]) expect(await device.sync()).toMatchObject(success)
  // The tablet's file now has 13 bytes and the phone's has 6, but both belong to the same photo of
  // entry a. Without a stored size, no row says which of them is the right one.
  await writeFile(tablet.image('1.jpg'), 'a larger boat')
  for (const device of [tablet, phone, tablet, phone]) {
    // Entry b changes before each run, from rain to sunny and back, so no run finds the tablet's
    // diary unchanged since the one before.
    await tablet.write('b', device === phone ? 'sunny' : 'rain')
    expect(await device.sync()).toMatchObject(success)
  }
  const photos = [phone, tablet].map(({ db }) =>
    db.diaryPieceDao.queryDiaryById('a')?.medias.map(({ path }) => path),
  )
  // Both devices must list one photo under the same path. Two paths in a list would mean that the
  // differing files were taken for two photos, and different paths would let the devices keep
  // renaming.
  expect(photos).toEqual([['image/1_a-1.jpg'], ['image/1_a-1.jpg']])
})

test('a backup contains photos that were uploaded only in part or have the name of another photo', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.write('b', 'rain', '1.jpg', 'a boat')
  await mkdir(join(data, 'Image'), { recursive: true })
  // Before the first upload, the folder already contains 3 of the 7 bytes of `sea.jpg` and a
  // foreign photo named `1.jpg`. An upload that skips names which already exist would leave the
  // backup without both photos of the phone.
  await writeFile(join(data, 'Image/sea.jpg'), 'sea')
  await writeFile(join(data, 'Image/1.jpg'), 'a long mole')
  expect(await phone.sync(() => phone.api.sync.start('upload'))).toMatchObject(success)
  expect(await tablet.sync()).toMatchObject(success)
  const medias = tablet.db.diaryPieceDao.queryDiariesByIds(['a', 'b']).flatMap((entry) => entry.medias)
  // Compares contents instead of names, because the phone's `1.jpg` may have to take another name
  // next to the foreign one. Sorting makes the result independent of the order of the entries.
  const photos = await Promise.all(medias.map(({ path }) => readFile(tablet.image(path), 'utf8')))
  expect(photos.toSorted()).toEqual(['a boat', 'sea.jpg'])
})

test('keeps each photo in its entry after both devices have removed folders from the names', async () => {
  const { phone, tablet } = await createSharedFolder()
  const photos = { a: ['x/1.jpg', 'a boat'], b: ['y/1.jpg', 'a mole'] } as const
  // The phone has both photos and the tablet has only that of entry b. Without their folders,
  // `x/1.jpg` and `y/1.jpg` both want the name `1.jpg`, so the phone must give one of them another
  // name. The tablet has no such conflict and may choose differently for the same photo. Both have
  // 6 bytes, so the size doesn't help either.
  for (const [{ api, db, image, locator }, ids] of [
    [phone, ['a', 'b']],
    [tablet, ['b']],
  ] as const) {
    for (const id of ids) {
      const [path, photo] = photos[id]
      const media = rowOf.media(path, { name: '1.jpg', diary: id, size: photo.length })
      db.add({ diaries: [rowOf.diary(id)], medias: [media] })
      await mkdir(dirname(image(path)), { recursive: true })
      await writeFile(image(path), photo)
    }
    api.media.repair('folders', [])
    const repair = () =>
      locator
        .get(Jobs)
        .list()
        .find(({ kind }) => kind === imageRepairJobKind.name)
    // Both repairs must be done before the first sync. Otherwise one device could receive the new
    // names of the other instead of choosing its own.
    await vi.waitFor(() => expect(repair()).toMatchObject({ status: 'done' }))
  }
  for (const device of [tablet, phone, tablet, phone]) expect(await device.sync()).toMatchObject(success)
  for (const { db, image } of [phone, tablet]) {
    for (const [id, [, photo]] of Object.entries(photos)) {
      const paths = db.diaryPieceDao.queryDiaryById(id)?.medias.map(({ path }) => path) ?? []
      // The list must contain exactly one photo with the right content. A swapped photo fails
      // here, and so does a second copy under another name.
      expect(await Promise.all(paths.map((path) => readFile(image(path), 'utf8')))).toEqual([photo])
    }
  }
})

test('keeps one copy of a photo that an import adds during its download', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  const download = vi.spyOn(LocalDeviceDataController.prototype, 'downloadFile')
  onTestFinished(() => download.mockRestore())
  // Writes the same photo to its final place after the draft is complete but before the sync can
  // move it there. The sync then finds a file with this name that wasn't there when the download
  // began.
  download.mockImplementation(async ({ path, name }, draft) => {
    await copyFile(path, draft)
    if (name === 'sea.jpg') await writeFile(tablet.image(name), 'sea.jpg')
  })
  expect(await tablet.sync()).toMatchObject(success)
  // The file that appeared has the same content, so a second row, for example under a new name,
  // would show the photo twice.
  expect(tablet.db.diaryMediaDao.getAllExistMedias().map(({ path }) => path)).toEqual(['sea.jpg'])
})

test('repeats an interrupted merge in the next run', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny')
  await phone.sync()
  // Only the first merge fails. If that run had already noted the snapshot as merged, the second
  // run would skip it, succeed and leave the tablet without entry a.
  vi.spyOn(tablet.db, 'merge').mockRejectedValueOnce(new Error('database or disk is full'))
  expect(await tablet.sync()).toMatchObject({ succeeded: false })
  expect(await tablet.sync()).toMatchObject(success)
  expect(tablet.moods()).toEqual(['a sunny'])
})

test('discards an incomplete download, and repeats it in the next run', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  const { downloadFile } = LocalDeviceDataController.prototype
  const download = vi.spyOn(LocalDeviceDataController.prototype, 'downloadFile')
  onTestFinished(() => download.mockRestore())
  // Downloads the whole file, then cuts the photo to 3 of its 7 bytes. The replacement stays
  // active for the entire run, so a second attempt within it gets a cut file too. Snapshots arrive
  // whole, which lets the tablet learn of the photo at all.
  download.mockImplementation(async function (this: LocalDeviceDataController, file, draft) {
    await downloadFile.call(this, file, draft)
    if (file.name === 'sea.jpg') await truncate(draft, 3)
  })
  expect(await tablet.sync()).toMatchObject({ succeeded: false })
  // The cut file must not reach the media folder, where it would pass for the photo.
  expect(await readdir(tablet.image(''))).toEqual([])
  download.mockRestore()
  expect(await tablet.sync()).toMatchObject(success)
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
})

test('checks an incomplete photo again in the next run', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  // `syncIfDue` returns nothing if no sync is due, and `null` passes that on to `sync`.
  const syncAutomatically = () => tablet.sync(() => tablet.api.sync.syncIfDue() ?? null)
  await truncate(join(data, 'Image/sea.jpg'), 3)
  // The tablet can't mend a photo that is incomplete in the shared folder, so the run counts as
  // successful. It must still remember that the photo is missing.
  expect(await syncAutomatically()).toMatchObject(success)
  await writeFile(join(data, 'Image/sea.jpg'), 'sea.jpg')
  // No entry has changed since the last run. If an automatic run looked only for new snapshots, it
  // would skip this one and leave the photo missing.
  expect(await syncAutomatically()).toMatchObject(success)
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
})

test('uploads photos that are missing in one folder although another folder is complete', async () => {
  const { phone, data } = await createSharedFolder()
  const other = await testFolder()
  // Changes the folder in the stored preference before each run. The same phone thus syncs with
  // two folders in turn, and what it remembers about one must not be applied to the other.
  const syncWith = async (localSyncDir: string) => {
    await storeSyncPreference(phone.locator.get(KeyValueStore), { localSyncDir })
    return phone.sync(() => phone.api.sync.syncIfDue() ?? null)
  }
  await phone.write('a', 'sunny', 'sea.jpg')
  const { uploadFile } = LocalDeviceDataController.prototype
  const upload = vi.spyOn(LocalDeviceDataController.prototype, 'uploadFile')
  onTestFinished(() => upload.mockRestore())
  upload.mockImplementation(async function (this: LocalDeviceDataController, path, folder) {
    // Only the photo fails, so the first folder is left without it.
    if (path.endsWith('sea.jpg')) throw new Error('disconnected')
    return uploadFile.call(this, path, folder)
  })
  expect(await syncWith(dirname(data))).toMatchObject({ succeeded: false })
  upload.mockRestore()
  // The other folder receives everything and is complete. Back in the first one, the phone must
  // notice that `sea.jpg` is still missing there, although it has uploaded the photo elsewhere and
  // no entry has changed.
  for (const folder of [other, dirname(data)]) expect(await syncWith(folder)).toMatchObject(success)
  expect(await readdir(join(data, 'Image'))).toEqual(['sea.jpg'])
})

test('marks changes made during an upload as pending for the next run', async () => {
  const { phone, tablet } = await createSharedFolder()
  const isWaiting = () => phone.locator.get(KeyValueStore).get(hasUnsyncedChangesKey)
  const { uploadFile } = LocalDeviceDataController.prototype
  const upload = vi.spyOn(LocalDeviceDataController.prototype, 'uploadFile')
  onTestFinished(() => upload.mockRestore())
  // Writes entry b while the first file is being uploaded. If the sync simply cleared the mark for
  // unsynced changes at its end, b would count as uploaded although this run may not include it.
  upload.mockImplementationOnce(async function (this: LocalDeviceDataController, ...file) {
    await phone.write('b', 'rain')
    return uploadFile.apply(this, file)
  })
  await phone.write('a', 'sunny')
  await phone.sync()
  expect(isWaiting()).toBe(true)
  await phone.sync()
  expect(isWaiting()).toBe(false)
  await tablet.sync()
  expect(tablet.moods()).toEqual(['a sunny', 'b rain'])
})

test('recognizes a photo whose name is stored in another Unicode form', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'caf\u00e9.jpg')
  await phone.sync()
  // Both names look the same, but one has é as a single character and the other has e followed by
  // a combining accent. Compared as plain strings, they differ, and the photo would seem to be
  // missing from the folder.
  await rename(join(data, 'Image/caf\u00e9.jpg'), join(data, 'Image/cafe\u0301.jpg'))
  for (const device of [phone, tablet]) expect(await device.sync()).toMatchObject(success)
  expect(await readFile(tablet.image('caf\u00e9.jpg'), 'utf8')).toBe('caf\u00e9.jpg')
  // A second file would mean that the phone has uploaded the photo again under the other form of
  // its name.
  expect(await readdir(join(data, 'Image'))).toHaveLength(1)
})

test('downloads a photo again and merges a chosen snapshot on request', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  // A photo that was damaged by a power cut may still have its original size.
  for (const [damaged, size] of [
    ['not a sea', 7],
    ['not sea', 7],
    // Old app versions stored no size.
    ['not a sea', 0],
  ] as const) {
    await writeFile(phone.image('sea.jpg'), damaged)
    phone.db.update(diaryMediaTable, { size, updateTime: now() }, "path = 'sea.jpg'")
    expect(await phone.api.sync.repairMedia('sea.jpg', null)).toMatchObject(success)
    expect(await readFile(phone.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
    // The damaged file has to be replaced in place. Keeping it beside the new one as a different
    // photo with the same name would add a second row.
    expect(phone.db.diaryMediaDao.getAllExistMedias().map(({ path }) => path)).toEqual(['sea.jpg'])
  }
  expect(await phone.api.sync.repairMedia('gone.jpg', null)).toMatchObject({ succeeded: false })

  // A zip file that doesn't have the name of a snapshot must not be offered for restoring, so the
  // list below has one file.
  await writeFile(join(data, 'notes.zip'), 'of somebody')
  const { files } = await tablet.api.sync.listDbFiles('local')
  expect(files).toHaveLength(1)
  const [file] = files
  if (file) await tablet.sync(() => tablet.api.sync.restoreDbFile('local', file))
  expect(tablet.moods()).toEqual(['a sunny'])
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
})

test('says whether a download has found anything to restore', async () => {
  const { phone, tablet } = await createSharedFolder()
  const download = () => tablet.sync(() => tablet.api.sync.start('download'))
  // The phone hasn't synced yet, so the shared folder contains no snapshot. The run must say so
  // instead of reporting a successful restore.
  expect(await download()).toMatchObject({ message: S.nothingToRestore })
  await phone.write('a', 'sunny')
  await phone.sync()
  expect(await download()).toMatchObject({ message: S.restoreSuccess })
})

test('refuses to sync without a chosen folder', async () => {
  const { api } = await testDevice('Phone', {})
  const refusal = { succeeded: false, message: '请先选择本地文件夹' }
  expect(await api.sync.listDbFiles('local')).toMatchObject(refusal)
  // `start` returns the reason as text if it refuses, while `listDbFiles` returns it as the
  // message of a failed result.
  expect(api.sync.start('sync', 'local')).toBe(refusal.message)
})

test('creates no folder on this device while the drive is disconnected', async () => {
  const { phone, data } = await createSharedFolder()
  const folder = dirname(data)
  const failure = { succeeded: false, message: expect.stringContaining('磁盘') }
  await phone.write('a', 'sunny', 'sea.jpg')
  expect(await phone.sync()).toMatchObject(success)
  // When a drive is disconnected, some systems keep its empty folder, and others remove it.
  await rm(data, { recursive: true })
  await phone.write('b', 'rain')
  // The phone has synced with this folder before, so finding it empty means that the drive is
  // missing. Creating `Data` here would write the backup to the disk of the device itself.
  expect(await phone.sync()).toMatchObject(failure)
  expect(await readdir(folder)).toEqual([])
  await rm(folder, { recursive: true })
  expect(await phone.sync()).toMatchObject(failure)
  expect(existsSync(folder)).toBe(false)

  await mkdir(folder)
  // Setting the time of the last sync to 0 makes the folder count as one that was never synced
  // with. An empty folder is then a normal start, and everything is uploaded.
  await storeSyncPreference(phone.locator.get(KeyValueStore), { localSyncTime: 0 as Instant })
  expect(await phone.sync()).toMatchObject(success)
  expect(await readdir(join(data, 'Image'))).toEqual(['sea.jpg'])
})

test('reports a full drive, but still merges the changes of other devices', async ({ skip }) => {
  const folder = await testFolder()
  mountSmallDisk(folder, '1m', skip)
  const preference = { localSync: true, localSyncDir: folder }
  const [phone, tablet] = [
    await testDevice('Phone', { preference }),
    await testDevice('Tablet', { preference }),
  ]
  await phone.write('a', 'sunny')
  expect(await phone.sync()).toMatchObject(success)
  // Two million random bytes don't fit on a disk of 1 MB. The write is expected to fail, and what
  // it has written until then fills the disk.
  await writeFile(join(folder, 'film.mp4'), randomBytes(2_000_000)).catch(() => {})
  await tablet.write('b', 'rain', 'tea.jpg')
  expect(await tablet.sync()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('本地备份空间不足'),
  })
  // The run fails because the tablet can't upload, but reading needs no space on the drive. So the
  // phone's entry must arrive all the same.
  expect(tablet.moods()).toEqual(['a sunny', 'b rain'])
})

test('says that it may not write into a folder on a read-only disk', async ({ skip }) => {
  const folder = await testFolder()
  mountSmallDisk(folder, '1m,ro', skip)
  const { sync } = await testDevice('Phone', { preference: { localSync: true, localSyncDir: folder } })
  expect(await sync()).toMatchObject({ message: S.syncFailedBecause(S.errorNoAccess) })
})

test('lets several devices test the same folder at the same time', async () => {
  const preference = { localSync: true, localSyncDir: await testFolder() }
  const names = Array.from({ length: 8 }, (_, index) => `Device ${index}`)
  const devices = await Promise.all(names.map((name) => testDevice(name, { preference })))
  // All eight checks use one folder at once, so a check must not fail because of files that
  // another one creates or deletes there.
  const checks = await Promise.all(devices.map(({ api }) => api.sync.checkConfig('local')))
  // Comparing the failed checks with an empty list shows their messages if the test fails.
  expect(checks.filter(({ succeeded }) => !succeeded)).toEqual([])
})

test('deletes temporary files of other devices after a day', async () => {
  const { phone, data } = await createSharedFolder()
  await phone.sync()
  const drafts = ['old.diary-part', 'new.diary-part'].map((name) => join(data, 'Image', name))
  for (const draft of drafts) await writeFile(draft, 'sea')
  const written = Date.now()
  // Mocks `Date.now` instead of waiting: the files keep the real time of their creation, and the
  // clock moves away from it. At 23 hours both drafts must stay, because another device may still
  // be writing them. At 25 hours they must go.
  const clock = vi.spyOn(Date, 'now')
  onTestFinished(() => clock.mockRestore())
  clock.mockReturnValue(written + 23 * 3_600_000)
  await phone.sync()
  expect(await readdir(join(data, 'Image'))).toHaveLength(2)
  clock.mockReturnValue(written + 25 * 3_600_000)
  await phone.sync()
  expect(await readdir(join(data, 'Image'))).toEqual([])
})

// The two devices share a name but not a diary. If the phone recognized its own snapshots by the
// name of the device, it would take those of its twin for its own and miss entry b.
test('merges the changes of another device with the same name', async () => {
  const folder = await testFolder()
  const preference = { localSync: true, localSyncDir: folder }
  const [phone, twin] = [await testDevice('Phone', { preference }), await testDevice('Phone', { preference })]
  for (const device of [twin, phone]) await device.sync()
  await twin.write('b', 'rain')
  await twin.sync()
  // The phone uploads first. So its own snapshots are the newest when it looks for changes of the other device.
  await phone.sync(() => phone.api.sync.start('upload'))
  await phone.sync()
  expect(phone.moods()).toEqual(['b rain'])
})

test('keeps both snapshots when devices with the same name sync in the same second', async () => {
  onTestFinished(() => setClockOffset(0))
  const preference = { localSync: true, localSyncDir: await testFolder() }
  const twins = [
    await testDevice('Phone', { preference }),
    await testDevice('Phone', { preference }),
  ] as const
  for (const [index, twin] of twins.entries()) await twin.write(`${index}`, 'rain')
  // Set the clock to the start of a second, so that both syncs run in the same second.
  setClockOffset(-(now() % 1000))
  // Same name and same second give both snapshots the same chance of getting one file name, in
  // which case the later upload would replace the earlier one.
  await Promise.all(twins.map(({ sync }) => sync()))
  // The snapshots of both devices must exist: a third device gets the entries of both.
  const tablet = await testDevice('Tablet', { preference })
  expect(await tablet.sync()).toMatchObject(success)
  expect(tablet.moods()).toEqual(['0 rain', '1 rain'])
})

test('merges all changes again after a backup was restored, on the same device or on a new one', async () => {
  const { phone, tablet } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  // Settings may still wait to be written. Without this, the copies below could lack what the
  // phone has remembered about its first sync.
  await phone.locator.get(KeyValueStore).flushed()
  const phones = [phone]
  const homes = [await testFolder(), await testFolder()]
  for (const home of homes) {
    // Each new home gets the settings and the database as they were after the first sync. This
    // corresponds to a restored backup: the device remembers syncing, but later loses what it has
    // received or written since.
    await cp(join(phone.home, 'support'), join(home, 'support'), { recursive: true })
    await mkdir(join(home, 'documents'))
    await phone.db.backupTo(join(home, 'documents/db.sqlite'))
  }
  // These changes happen after the backups. The restored phones lack them, although the snapshot
  // that contains them comes from a device with the same settings as their own.
  await phone.write('a', 'rain', 'tea.jpg')
  await phone.write('b', 'snow')
  await phone.sync()
  for (const home of homes) phones.push(await testDevice('Phone', { home }))
  // The original and both restored phones now continue separately from one shared past. Their new
  // entries must not be taken for changes that are already known.
  for (const [index, { write }] of phones.entries()) await write(`new ${index}`, 'calm')
  // In the first round each device uploads its entries, but it can't yet see those of the devices
  // after it. The second round of the phones fetches the rest.
  for (const { sync } of [...phones, tablet, ...phones]) expect(await sync()).toMatchObject(success)
  for (const { moods, image } of [...phones, tablet]) {
    expect(moods()).toEqual(['a rain', 'b snow', 'new 0 calm', 'new 1 calm', 'new 2 calm'])
    expect(await readFile(image('tea.jpg'), 'utf8')).toBe('tea.jpg')
  }
})

test('uploads everything again after the folder was emptied', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  await rm(data, { recursive: true })
  // Put a file into the sync folder: an empty folder would count as one whose drive isn't connected.
  await writeFile(join(dirname(data), 'a list.txt'), 'milk')
  // Nothing has changed on the phone since its last upload. An automatic run that relied on this
  // alone would leave the emptied folder without a backup.
  await phone.sync(() => phone.api.sync.syncIfDue() ?? null)
  await tablet.sync()
  expect(tablet.moods()).toEqual(['a sunny'])
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
})

test('uploads no unchanged snapshot in an automatic sync', async () => {
  const { phone, tablet, snapshots } = await createSharedFolder()
  await phone.write('a', 'sunny')
  for (const { api, sync } of [phone, tablet, phone, tablet, phone])
    await sync(() => api.sync.syncIfDue() ?? null)
  // Each device has uploaded one snapshot. The later runs find nothing new, since merging the
  // other's snapshot must not count as a change that has to be uploaded in turn.
  expect(await snapshots()).toHaveLength(2)
  // A manual run uploads a snapshot even if nothing has changed.
  await phone.sync()
  expect(await snapshots()).toHaveLength(3)
})

test('uploads only one snapshot from a device whose clock is years behind', async () => {
  onTestFinished(() => setClockOffset(0))
  const { phone, tablet, snapshots } = await createSharedFolder()
  // The largest snapshot is never deleted. Make sure that it is one of the phone's.
  phone.db.add({ diaries: [rowOf.diary('b')] })
  // The first text consists of 19,998 random hex digits, which compress poorly, and the second is
  // empty. The phone's first snapshot is therefore larger than all that follow.
  for (const event of [randomBytes(9999).toString('hex'), '']) {
    phone.db.replace(diaryPiece, rowOf.diary('b', { event, updateTime: now() }))
    await phone.sync()
  }
  // These manual runs leave many recent snapshots of the phone, so that one of the tablet, dated
  // three years earlier, looks like the oldest in the folder.
  for (let run = 0; run < 15; run++) await phone.sync()
  let hours = 0
  // Each call is one hour later for both devices. In the first round, the offset of the tablet is
  // -3 * 365 * 24 + 1 = -26,279 hours and that of the phone is 1 hour. The names are sorted
  // because `readdir` promises no order.
  const syncs = async () => {
    hours++
    for (const [device, years] of [
      [tablet, -3],
      [phone, 0],
    ] as const) {
      setClockOffset((years * 365 * 24 + hours) * 3_600_000)
      await device.sync(() => device.api.sync.syncIfDue() ?? null)
    }
    return (await snapshots()).toSorted()
  }
  await tablet.write('a', 'sunny')
  await syncs()
  const settled = await syncs()
  expect(settled).toContainEqual(expect.stringContaining('Tablet'))
  // Two rounds are enough to exchange everything, so the third must change nothing. If the
  // tablet's snapshot were deleted for its old date, the tablet would upload a new one in every
  // round.
  expect(await syncs()).toEqual(settled)
})

test('transfers nothing after a restart if nothing has changed', async () => {
  const { phone, tablet, snapshots } = await createSharedFolder()
  await phone.write('a', 'sunny')
  for (const { sync } of [phone, tablet, phone]) await sync()
  await phone.locator.get(KeyValueStore).flushed()
  // Starts a new device on the same home, which stands for a restart of the app. What the phone
  // knows about earlier transfers must come from the flushed settings and the database.
  const { api, sync, write } = await testDevice('Phone', { home: phone.home })
  await sync(() => api.sync.syncIfDue() ?? null)
  // The three manual runs before the restart have created these snapshots, and the automatic one
  // adds none. The log must not mention the start of a download either.
  expect(await snapshots()).toHaveLength(3)
  expect(api.sync.log().text).not.toContain('开始下载')
  await write('a', 'rain')
  await sync(() => api.sync.syncIfDue() ?? null)
  expect(await snapshots()).toHaveLength(4)
})

test('restores entries lost by damage with the next sync, even from a snapshot of this device', async () => {
  const localSyncDir = await testFolder()
  const { db, locator, sync } = await testDevice('Phone', {
    preference: { localSync: true, localSyncDir },
  })
  // Each text has about 3,000 characters, so an entry fills most of a database page of 4,096
  // bytes. The three entries are spread over several pages, and damage to one page doesn't destroy
  // them all.
  const diaries = ['a', 'b', 'c'].map((id) => rowOf.diary(id, { event: bodyOf(`${id} `.repeat(1500)) }))
  db.add({ diaries })
  await sync()
  // `dbstat` lists which page belongs to which table. A leaf page of this table contains rows, so
  // overwriting it loses entries.
  const [page] = db.all<{ pageno: number }>(
    "SELECT pageno FROM dbstat WHERE name = 'vomo_diary_piece' AND pagetype = 'leaf'",
  )
  db.close()
  // The locator must forget the closed database. Otherwise the repair and the later reads would
  // get an instance that can't be used any more.
  locator.forget(AppDb)
  const file = await open(db.path, 'r+')
  // SQLite counts pages from 1, so page n starts at (n - 1) * 4096: page 5 at byte 16,384. Filling
  // it with zeros destroys the page without changing the size of the file.
  await file.write(Buffer.alloc(4096), 0, 4096, ((page?.pageno ?? 0) - 1) * 4096)
  await file.close()

  // Asks the locator anew on each call, because `db` is closed and another instance has taken its
  // place.
  const storedRows = () => locator.get(AppDb).rows(diaryPiece, 'ORDER BY id')
  await repairDatabaseIfDamaged(locator)
  await vi.waitFor(() => expect(storedRows().length).toBeLessThan(diaries.length))
  // The folder contains only a snapshot that this device has uploaded itself. Skipping it as
  // already known would leave the lost entries lost.
  await sync()
  expect(storedRows()).toEqual(diaries)
})

test('downloads a photo that arrives after its entry, then skips runs until something changes', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  const syncAutomatically = () => tablet.sync(() => tablet.api.sync.syncIfDue() ?? null)
  const wasSkipped = () => tablet.api.sync.log().text.includes('没有变化，无需同步')
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  await rename(join(data, 'Image/sea.jpg'), join(data, 'sea.jpg'))
  // The first run merges the entry but doesn't find its photo. The second finds no new snapshot,
  // yet it must not be skipped, since the photo is still missing.
  for (let run = 0; run < 2; run++) await syncAutomatically()
  await rename(join(data, 'sea.jpg'), join(data, 'Image/sea.jpg'))
  await syncAutomatically()
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
  expect(wasSkipped()).toBe(false)
  // All photos are there now and nothing has changed, so this is the first run that may be
  // skipped.
  await syncAutomatically()
  expect(wasSkipped()).toBe(true)
  await phone.write('a', 'rain', 'tea.jpg')
  await phone.sync()
  // The phone's new snapshot must end the skipping.
  await syncAutomatically()
  expect(await readFile(tablet.image('tea.jpg'), 'utf8')).toBe('tea.jpg')
  expect(tablet.moods()).toEqual(['a rain'])
})

// The cases fail at different stages: two files can't be unpacked, one archive contains an empty
// file in place of the database, and one contains a valid database whose version is too high.
test.each([
  ['empty', (path: string) => writeFile(path, '')],
  ['not an archive', (path: string) => writeFile(path, 'PK and then nothing')],
  ['an archive without a database', (path: string) => packFile(path, (file) => writeFile(file, ''))],
  ['a database of a later version', (path: string) => packFile(path, (file) => makeDatabase(file, 29))],
])('refuses a snapshot that is %s, and continues with the others', async (_, damage) => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny', 'sea.jpg')
  await phone.sync()
  // The date in the name lies in 2099, which makes this snapshot the newest in the folder. The
  // tablet must get past it to the phone's older one.
  await damage(join(data, 'CalvorinDiary_3.9.9_Other_20990101000000_db.zip'))

  expect(await tablet.sync()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('其他设备'),
  })
  expect(tablet.moods()).toEqual(['a sunny'])
  expect(await readFile(tablet.image('sea.jpg'), 'utf8')).toBe('sea.jpg')
  // The folder contains `Image`, the refused file and one snapshot from each device. So the tablet
  // neither deletes what it can't read nor stops before its own upload.
  expect(await readdir(data)).toHaveLength(4)
})

test('deletes an old damaged snapshot in the end, but no files of the user', async () => {
  const { phone, data, snapshots } = await createSharedFolder()
  // Both names begin like that of a snapshot, but one has another ending and the other lacks the
  // version and the date. The cleanup must not match files by the beginning of their names.
  const kept = ['CalvorinDiary_Pixel_20190102030405.json', 'CalvorinDiary of Ann.zip']
  await mkdir(data)
  for (const name of kept) await writeFile(join(data, name), 'her words')
  expect(await phone.sync()).toMatchObject(success)
  await writeFile(join(data, 'CalvorinDiary_3.0.0_Lost_20200101000000_db.zip'), 'half')
  // Each manual run reports the damaged file again and adds a snapshot. After fourteen such runs,
  // the file from 2020 has been cleaned up like any old snapshot, and the next run succeeds.
  for (let run = 0; run < 14; run++) expect(await phone.sync()).toMatchObject({ succeeded: false })
  expect(await phone.sync()).toMatchObject(success)
  expect(await readdir(data)).toEqual(expect.arrayContaining(kept))
  expect((await snapshots()).filter((name) => name.includes('Lost'))).toEqual([])
})

test('reports a damaged snapshot only once, and merges it if it is completed later', async () => {
  onTestFinished(() => setClockOffset(0))
  const { phone, tablet, data, snapshots } = await createSharedFolder()
  await phone.write('a', 'sunny')
  await phone.sync()
  const [name = ''] = await snapshots()
  const whole = await readFile(join(data, name))
  // Keeps only the first 999 bytes, as if a cloud client were still copying the file.
  await writeFile(join(data, name), whole.subarray(0, 999))
  const syncAutomatically = () => tablet.sync(() => tablet.api.sync.syncIfDue() ?? null)
  expect(await syncAutomatically()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('尚未完整'),
  })
  // An incomplete file may just be arriving, so the first message says that it isn't complete yet.
  // Two hours later that is no longer likely, and the message calls it damaged.
  setClockOffset(2 * 3_600_000)
  expect(await syncAutomatically()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('已损坏'),
  })
  // The file is still broken, but it has been reported as damaged. Repeating this in every
  // automatic run would only disturb the user.
  expect(await syncAutomatically()).toMatchObject(success)
  // The remembered damage must apply to the cut file, not to its name. Otherwise the complete
  // snapshot would be ignored for good.
  await writeFile(join(data, name), whole)
  expect(await syncAutomatically()).toMatchObject(success)
  expect(tablet.moods()).toEqual(['a sunny'])
})

/**
 * Packs a file `db.sqlite`, which the callback writes, into an archive without a password. The
 * callback may work synchronously or return a promise, as both are awaited.
 */
async function packFile(path: string, write: (file: string) => unknown): Promise<void> {
  const folder = await testFolder()
  await write(join(folder, 'db.sqlite'))
  await archive(folder, path, { allowed: new AllowedPaths([folder], '') })
}

/**
 * Creates a valid SQLite file that has the given version but none of the diary's tables. A
 * snapshot with it can be refused for its version, not because it is unreadable.
 */
function makeDatabase(file: string, version: number): void {
  const database = new Database(file)
  database.exec(`CREATE TABLE some (thing); PRAGMA user_version = ${version}`)
  database.close()
}

test('merges encrypted snapshots that contain a WAL', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  await phone.write('a', 'sunny')
  const folder = await testFolder()
  // Creates a database whose last change is only in the WAL.
  await phone.db.backupTo(join(folder, 'db.sqlite'))
  const open = new Database(join(folder, 'db.sqlite'))
  open.pragma('journal_mode = WAL')
  // In WAL mode, this change is first written to a separate file beside the database. The later
  // `update_time` lets it win over the phone's own entry in the merge.
  open.exec("UPDATE vomo_diary_piece SET mood = 'snow', update_time = update_time + 1")
  const copy = await testFolder()
  // Copies the files while the connection is open. Closing the last connection moves the WAL into
  // the database and deletes it, and the test would then pack an ordinary database.
  for (const name of await readdir(folder)) await copyFile(join(folder, name), join(copy, name))
  open.close()
  const allowed = new AllowedPaths([copy], '')
  const password = readServiceKeys({}).archivePassword
  // The name states version 3.1.0. Snapshots are encrypted from version 3 on, so the archive needs
  // the password.
  const path = join(data, 'CalvorinDiary_3.1.0_Old_Phone_20240102030405_db.zip')
  await phone.sync()
  await archive(copy, path, { allowed, password })

  expect(await tablet.sync()).toMatchObject(success)
  // Snow is found only if the WAL is applied. Reading `db.sqlite` alone would give the mood sunny.
  expect(tablet.moods()).toEqual(['a snow'])
  const { files } = await tablet.api.sync.listDbFiles('local')
  expect(files).toHaveLength(3)
})

test('transfers no file outside the media folder, whatever paths other devices send', async () => {
  const { phone, tablet, data } = await createSharedFolder()
  const secret = join(phone.home, 'support/other.json')
  await writeFile(secret, 'mine')
  // The first three paths lead to the same file outside the media folder: directly, through a
  // folder that looks harmless, and as an absolute path. The last one is too long for many file
  // systems: 90 characters of 3 bytes each and the ending make 274 bytes, and the usual limit is
  // 255.
  const paths = ['../support/other.json', 'image/../../support/other.json', secret, `${'长'.repeat(90)}.jpg`]
  await phone.write('a', 'sunny', 'sea.jpg')
  phone.db.add({ medias: paths.map((path) => rowOf.media(path, { diary: 'a' })) })
  await phone.sync()
  expect(await readdir(join(data, 'Image'))).toEqual(['sea.jpg'])
  // The name matches the end of the first three paths. If the phone looked for missing photos by
  // file name and saved them under the stored path, it would overwrite its own file.
  await writeFile(join(data, 'Image/other.json'), 'foreign')
  await tablet.sync()
  await phone.sync()
  expect(await readFile(secret, 'utf8')).toBe('mine')
})

test('loses nothing and blames no snapshot when the disk is full', async ({ skip }) => {
  const { phone, tablet, snapshots } = await createSharedFolder()
  await phone.write('a', 'sunny')
  // Hex digits of random bytes can't be compressed to less than half, so the archive takes at
  // least 400 KB and the unpacked database over 800 KB. Together they exceed the disk of 1 MB.
  const long = randomBytes(400_000).toString('hex')
  phone.db.add({ diaries: [rowOf.diary('long', { event: bodyOf(long) })] })
  await phone.sync()
  const folder = join(tablet.home, 'documents/sync')
  await mkdir(folder, { recursive: true })
  // The small disk replaces only the folder in which the tablet unpacks snapshots. Its database is
  // elsewhere, so entry b can still be saved.
  mountSmallDisk(folder, '1m', skip)
  await tablet.write('b', 'rain')
  expect(await tablet.sync()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('空间不足'),
  })
  expect(await readdir(folder)).toEqual([])
  expect(tablet.moods()).toEqual(['b rain'])
  // The tablet has uploaded its own snapshot although it couldn't read the phone's, which must
  // stay in the folder for a later run.
  expect(await snapshots()).toHaveLength(2)
})

test('leaves free disk space for new entries when it downloads photos', async ({ skip }) => {
  const { phone, tablet } = await createSharedFolder()
  // The photos take 1,020,000 bytes together, slightly less than the 1,048,576 of the disk. Both
  // would fit, so the tablet must stop after the first by choice, to keep space free, and not
  // because a write fails.
  for (const name of ['sea.jpg', 'tea.jpg']) await phone.write(name, 'sunny', name, 'x'.repeat(510_000))
  await phone.sync()
  mountSmallDisk(tablet.image(''), '1m', skip)
  expect(await tablet.sync()).toMatchObject({
    succeeded: false,
    message: expect.stringContaining('空间不足'),
  })
  expect(await readdir(tablet.image(''))).toHaveLength(1)
})
