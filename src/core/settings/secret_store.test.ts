/*
 * Checks on a real file that opening the store restricts the rights of an existing file, and that
 * later writes keep them.
 */
import { chmod, readdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { SecretStore } from './secret_store.ts'

test('makes secrets readable only for their owner, also in an existing file', async () => {
  const folder = await testFolder()
  const file = join(folder, 'secrets.json')
  await writeFile(file, '{"cloud":"token"}')
  await chmod(file, 0o644)
  // The mask removes the file type, so that only the rights remain, such as `600`.
  const rights = async () => ((await stat(file)).mode & 0o777).toString(8)

  const secrets = await SecretStore.open(file)
  expect(secrets.get('cloud')).toBe('token')
  expect(await rights()).toBe('600')

  await secrets.put('cloud', 'renewed')
  expect(await rights()).toBe('600')
  expect((await SecretStore.open(file)).get('cloud')).toBe('renewed')

  await secrets.remove('cloud')
  expect(await readFile(file, 'utf8')).toBe('{}')
  // No draft of a write may stay behind, as it would hold secrets too.
  expect(await readdir(folder)).toEqual(['secrets.json'])
})
