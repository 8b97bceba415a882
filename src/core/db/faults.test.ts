/*
 * Puts the database through damaged files, concurrent connections and full disks, using real files
 * instead of mocks. The tests about space mount a small disk through `mountDiskToFill` and use its
 * `fill` and `freeSpace` to decide when a write fails. They follow one pattern: fill the disk,
 * expect an error and unchanged data, free the space, and expect the same work to succeed. Some
 * open `AppDb` directly, others go through `setupLocator` as a whole start of the program.
 */
import { copyFile, readdir, readFile, rm, statfs, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate, setTimeout } from 'node:timers/promises'
import Database from 'better-sqlite3'
import { expect, onTestFinished, type TestContext, test, vi } from 'vitest'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { mountSmallDisk } from '#core/files/test_disk.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { lockDataFolder } from '#core/server/data_folder_lock.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { AppDb } from './app_db.ts'
import { writeOlderDatabase } from './test_older_database.ts'

test('names the file in the error if it is no database', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  // These 6000 bytes are plain text without the header that every SQLite file begins with.
  await writeFile(path, 'Dear diary, '.repeat(500))
  expect(() => AppDb.open(path)).toThrow('Could not open db.sqlite: file is not a database')
})

test('shows committed changes to another connection', async () => {
  const path = join(await testFolder(), 'db.sqlite')
  const one = AppDb.open(path)
  const other = AppDb.open(path)
  const moods = () => other.all<{ mood: string }>('SELECT DISTINCT mood FROM vomo_diary_piece')
  one.transaction(() => {
    one.update(diaryPiece, { mood: '🌧' }, 'true')
    // The transaction is still open here, so the other connection must read the old mood without
    // waiting or failing.
    expect(moods()).toEqual([{ mood: '😎' }])
  })
  expect(moods()).toEqual([{ mood: '🌧' }])
  expect(other.update(diaryPiece, { mood: '🌈' }, 'true')).toBe(3)
  expect(one.row(diaryPiece, '')?.mood).toBe('🌈')
  one.close()
  other.close()
})

test('creates an undamaged copy during writes, and checkpoints the WAL when idle', async () => {
  const folder = await testFolder()
  const path = join(folder, 'db.sqlite')
  const db = AppDb.open(path)
  const times = { createTime: 0 as Instant, updateTime: 0 as Instant }
  // This comment has five million characters, which keeps the backup busy long enough for the loop
  // below to save during it.
  db.insert(diaryComment, { id: 'a', diary: 'a', comment: 'long '.repeat(1_000_000), ...times })
  const moodsIn = (file: string) => {
    const copy = new Database(file)
    expect(copy.pragma('integrity_check', { simple: true })).toBe('ok')
    const moods = copy.prepare('SELECT DISTINCT mood FROM vomo_diary_piece').pluck().all()
    copy.close()
    return moods
  }

  let isCopied = false
  let saves = 0
  const copying = db.backupTo(join(folder, 'copy.sqlite')).finally(() => {
    isCopied = true
  })
  for (; !isCopied; saves++) {
    db.update(diaryPiece, { mood: String(saves), thought: 'more '.repeat(saves * 10) }, 'true')
    // Gives the event loop a turn. Without it the loop would block the backup, and `isCopied`
    // would never become true.
    await setImmediate()
  }
  await copying
  expect(saves).toBeGreaterThan(10)
  // Each save sets the same mood in all entries, so a second mood in the copy would mean that it
  // caught only part of a save.
  expect(moodsIn(join(folder, 'copy.sqlite'))).toHaveLength(1)
  expect((await readdir(folder)).filter((name) => name.startsWith('copy'))).toEqual(['copy.sqlite'])

  // A user who copies the diary's folder by hand may leave the WAL file behind.
  await setTimeout(2500)
  await copyFile(path, join(folder, 'plain copy.sqlite'))
  // The counter also goes up after the last save: after 40 saves, the last mood is '39'. It is in
  // the main file only if the WAL has been written back, as the copy was made without the WAL.
  expect(moodsIn(join(folder, 'plain copy.sqlite'))).toEqual([String(saves - 1)])
  db.close()
})

/** Mounts a small disk, and returns a function that fills it until only the given number of blocks is free. */
async function mountDiskToFill(skip: TestContext['skip'], size = '2m') {
  const disk = await testFolder()
  mountSmallDisk(disk, size, skip)
  const filler = join(disk, 'filler')
  const fill = async (blocksLeft: number) => {
    // The old filler goes first, so that its blocks count as available again when the new size is
    // calculated.
    await rm(filler, { force: true })
    const { bavail, bsize } = await statfs(disk)
    // With 500 blocks available and 12 to be left, the filler takes 488 blocks.
    await writeFile(filler, Buffer.alloc((bavail - blocksLeft) * bsize))
  }
  return { disk, fill, freeSpace: () => rm(filler) }
}

test('loses no text if the disk is full during an upgrade or a save', async ({ skip }) => {
  const { disk, fill, freeSpace } = await mountDiskToFill(skip)
  const path = join(disk, 'db.sqlite')
  writeOlderDatabase(path, 13)
  await fill(12)
  expect(() => AppDb.open(path)).toThrow(
    'Could not upgrade db.sqlite from version 13: database or disk is full',
  )
  await freeSpace()
  let upgrades = 0
  const db = AppDb.open(path, () => upgrades++)
  // The failed attempt must leave the database at its old version, so this start runs the upgrade
  // from the beginning and reports it once.
  expect(upgrades).toBe(1)
  expect(db.rows(diaryPiece)).toHaveLength(3)

  await fill(12)
  // The text has 100,000 characters. Twelve blocks of 4096 bytes would hold only 49,152.
  const save = () => db.update(diaryPiece, { event: 'long '.repeat(20_000) }, 'id = ?', 'old')
  expect(save).toThrow('database or disk is full')
  expect(db.row(diaryPiece, 'WHERE id = ?', 'old')?.event).toContain("It's snowing")
  await freeSpace()
  expect(save()).toBe(1)
  db.close()
})

test('reads the diary on a full disk after each start, and writes again once there is space', async ({
  skip,
}) => {
  const { disk, fill, freeSpace } = await mountDiskToFill(skip, '24m')
  const open = async () => {
    const lock = lockDataFolder(disk)
    const locator = await setupLocator({ home: disk, album: '' })
    const entries = () => locator.get(AppDb).diaryPieceDao.getDiaries().length
    const remove = (id: string) => locator.get(AppDb).diaryPieceDao.markDiariesDeleted([id], true, now())
    // The lock is released last, when the database is closed and the settings are written, so the
    // next start finds nothing still in use.
    const end = async () => {
      locator.get(AppDb).close()
      await locator.get(KeyValueStore).flushed()
      lock?.release()
    }
    return { locator, entries, remove, end }
  }
  const first = await open()
  expect(first.entries()).toBe(3)
  // The first save fails on the full disk and frees the reserved space, so the second one succeeds.
  await fill(0)
  const long = 'long '.repeat(20_000)
  const save = () =>
    first.locator.get(AppDb).update(diaryPiece, { thought: long }, 'id = ?', 'calvorin_diary_1')
  expect(save).toThrow('database or disk is full')
  expect(save()).toBe(1)
  await first.end()

  await freeSpace()
  // A complete start and stop with free space comes before the disk is filled again. The deletion
  // after it must then succeed at the first attempt, unlike the long save above.
  await (await open()).end()
  await fill(0)
  const second = await open()
  second.remove('calvorin_diary_1')
  expect(second.entries()).toBe(2)
  await second.end()

  // Only these two functions are faked, so that the test can skip ten seconds while file access
  // and other callbacks run as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  // The first start ends with the disk still full. The second gets space while it is running, and
  // must be able to write without another start.
  for (let start = 0; start < 2; start++) {
    await fill(0)
    const later = await open()
    expect(later.entries()).toBe(2)
    expect(() => later.remove('calvorin_diary_2')).toThrow('database or disk is full')
    if (start === 0) await later.end()
    else {
      await freeSpace()
      await vi.advanceTimersByTimeAsync(10_000)
      later.remove('calvorin_diary_2')
      await later.locator.get(AppDb).backupTo(join(disk, 'copy.sqlite'))
      expect(later.entries()).toBe(1)
      await later.end()
    }
  }
})

test('repairs a damaged database as soon as a full disk has space again', async ({ skip }) => {
  const { disk, fill, freeSpace } = await mountDiskToFill(skip)
  const locator = await setupLocator({ home: disk, album: '' })
  const path = join(disk, 'documents/db.sqlite')
  AppDb.open(path).close()
  await copyFile(path, join(disk, 'support/db.copy.sqlite'))
  const content = await readFile(path)
  // `fill` changes the buffer in place, so from here on `content` holds the damaged bytes. The
  // comparison below checks that the failed repair left the damaged file as it was.
  await writeFile(path, content.fill(0, 0, 4096))
  await fill(4)
  expect(() => locator.get(AppDb)).toThrow(/full|no space/)
  expect((await readFile(path)).equals(content)).toBe(true)
  await freeSpace()
  // The same locator is asked again, so an earlier failure must not be remembered. The three
  // entries come back although the start of the file was zeroed.
  expect(locator.get(AppDb).rows(diaryPiece)).toHaveLength(3)
  locator.get(AppDb).close()
  await locator.get(KeyValueStore).flushed()
})
