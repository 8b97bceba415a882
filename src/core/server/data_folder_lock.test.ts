/*
 * Tests the lock with real SQLite files, in a new folder for each test. A second `lockDataFolder`
 * call stands for a second process: it opens its own connection, which the first one's exclusive
 * lock refuses.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { acquireDiary, lockDataFolder, releaseDiary } from './data_folder_lock.ts'
import { findRunningCore, publishAddress } from './running_core.ts'

test('keeps the data folder locked while the core runs', async () => {
  const home = await testFolder()
  lockDataFolder(home)
  // The flag only affects contexts created later, so `gc` comes from a new one. The returned lock
  // is dropped above, so only `openLocks` still refers to its database.
  setFlagsFromString('--expose-gc')
  runInNewContext('gc')()
  expect(lockDataFolder(home)).toBeUndefined()
})

test('reports a running diary that doesn’t respond', async () => {
  const home = await testFolder()
  lockDataFolder(home)
  publishAddress(home, { address: 'http://127.0.0.1:1/?key=a', build: 'b' })
  // The refused lock attempt can wait a second by itself, so the 100 ms are normally over after
  // one round.
  await expect(acquireDiary(home, 100)).rejects.toThrow('does not answer')
})

test('returns the address of a running diary, but never an old one', async () => {
  const home = await testFolder()
  const diary = { address: 'http://127.0.0.1:7310/?key=a', build: 'b' }
  const lock = lockDataFolder(home)
  expect(findRunningCore(home)).toBeUndefined()
  publishAddress(home, diary)
  expect(findRunningCore(home)).toEqual(diary)
  lock?.release()
  // Releasing doesn't remove the address. The next successful lock does, by `clearAddress`.
  lockDataFolder(home)?.release()
  expect(findRunningCore(home)).toBeUndefined()
})

test('locks the data folder even if the lock file is damaged', async () => {
  const home = await testFolder()
  lockDataFolder(home)?.release()
  // These 800 bytes replace the SQLite header, so `lockDataFolder` has to delete the file and
  // start again.
  await writeFile(join(home, 'support/lock.sqlite'), 'rubbish '.repeat(100))
  expect(lockDataFolder(home)).toBeDefined()
  expect(lockDataFolder(home)).toBeUndefined()
})

test('unlocks the data folder before the process has ended', async () => {
  const home = await testFolder()
  expect(lockDataFolder(home)).toBeDefined()
  expect(lockDataFolder(home)).toBeUndefined()
  releaseDiary()
  const lock = lockDataFolder(home)
  expect(lock).toBeDefined()
  lock?.release()
})
