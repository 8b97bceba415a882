/*
 * Calls the folder getters on a real temporary home to check that they create missing folders and
 * restore owner-only rights.
 */
import { chmod, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { PathHelper } from './app_folder_paths.ts'
import { testFolder } from './test_folder.ts'

test('creates folders when they are needed, with access only for their owner', async () => {
  const home = await testFolder()
  const paths = new PathHelper(home)
  expect(await Promise.all([paths.localAvatarPath(), paths.localAvatarPath()])).toEqual(
    Array(2).fill(join(home, 'documents/image/avatar')),
  )
  await rm(await paths.localExportDir(), { recursive: true })
  expect((await stat(await paths.localExportDir())).isDirectory()).toBe(true)
  // The mask 0o077 keeps only the bits of group and others: 0o755 gives 0o055, while 0o700 gives
  // 0.
  const rights = async () => (await stat(join(home, 'documents'))).mode & 0o077
  expect(await rights()).toBe(0)
  await chmod(join(home, 'documents'), 0o755)
  await paths.localCacheDir()
  expect(await rights()).toBe(0)
})
