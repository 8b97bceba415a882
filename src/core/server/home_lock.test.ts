/*
 * Tests that a diary's folder can be locked only once at a time, and what others learn about its
 * holder. Both sides run in this process: each `lockHome` call opens its own SQLite connection, so
 * a second call is refused like that of another core.
 */
import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setFlagsFromString } from 'node:v8'
import { runInNewContext } from 'node:vm'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { enterHome, leaveHome, lockHome } from './home_lock.ts'
import { tellAddress, whereOpen } from './where_open.ts'

test('nobody else gets the diary of a core that runs, however long it runs', async () => {
  const home = await testFolder()
  lockHome(home)
  // `gc` exists only in contexts created after this flag is set. The result of `lockHome` isn't
  // kept, so the collection would show whether the lock depends on the caller's reference.
  setFlagsFromString('--expose-gc')
  runInNewContext('gc')()
  expect(lockHome(home)).toBeUndefined()
})

test('a diary that hangs is named, and keeps nobody waiting without a word', async () => {
  const home = await testFolder()
  lockHome(home)
  // The test publishes this address but starts no server there.
  tellAddress(home, { address: 'http://127.0.0.1:1/?key=a', build: 'b' })
  await expect(enterHome(home, 100)).rejects.toThrow('does not answer')
})

test('who finds the diary locked learns where it is open, and never where it was', async () => {
  const home = await testFolder()
  const diary = { address: 'http://127.0.0.1:7310/?key=a', build: 'b' }
  const lock = lockHome(home)
  expect(whereOpen(home)).toBeUndefined()
  tellAddress(home, diary)
  expect(whereOpen(home)).toEqual(diary)
  lock?.release()
  // This second holder publishes no address, so the lookup below would reveal one left by the
  // first.
  lockHome(home)?.release()
  expect(whereOpen(home)).toBeUndefined()
})

test('a damaged lock keeps nobody out of their diary', async () => {
  const home = await testFolder()
  lockHome(home)?.release()
  await writeFile(join(home, 'support/lock.sqlite'), 'rubbish '.repeat(100))
  expect(lockHome(home)).toBeDefined()
  // Also checks that the lock taken after the damage really excludes others.
  expect(lockHome(home)).toBeUndefined()
})

test('a diary that was left opens again, though its last process can’t end yet', async () => {
  const home = await testFolder()
  expect(lockHome(home)).toBeDefined()
  expect(lockHome(home)).toBeUndefined()
  // The test has kept no handle, so it can't call `release` here.
  leaveHome()
  const lock = lockHome(home)
  expect(lock).toBeDefined()
  lock?.release()
})
