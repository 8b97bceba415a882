/*
 * Builds a small folder tree with links and checks which entries `listFolders` returns, in which
 * order, and what it does at the root and for a missing folder.
 */
import { mkdir, symlink, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { listFolders } from './list_folders.ts'

test('lists the folders that the user can open, without hidden, broken and excluded ones', async () => {
  const folder = await testFolder()
  for (const name of ['trip 10', 'trip 9', '.hidden', 'documents']) await mkdir(join(folder, name))
  await writeFile(join(folder, 'file'), '')
  await symlink(join(folder, 'trip 9'), join(folder, 'way'))
  await symlink(join(folder, 'gone'), join(folder, 'broken'))

  const listing = await listFolders(folder, [join(folder, 'documents')])
  // Numeric order puts 9 before 10. The link 'way' counts because its target is a folder; 'broken'
  // leads nowhere and is left out.
  expect(listing.folders.map(({ name }) => name)).toEqual(['trip 9', 'trip 10', 'way'])
  expect(listing).toMatchObject({ name: basename(folder), path: folder, readable: true })
  expect((await listFolders('/')).parent).toBeNull()
  await expect(listFolders(join(folder, 'gone'))).rejects.toThrow('ENOENT')
})
