/*
 * Checks that creating the API leaves the database file uncreated until a call reaches a DAO.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { executeCall } from '#common/calls/remote.ts'
import { createApi } from './create_api.ts'
import { testFolder } from './files/test_folder.ts'
import { setupLocator } from './setup_locator.ts'

test('opens the database at the first call that needs it, not at the start', async () => {
  const home = await testFolder()
  const api = createApi(await setupLocator({ home, album: '' }), '')
  const file = join(home, 'documents/db.sqlite')
  expect(existsSync(file)).toBe(false)
  // Resolving `diaryPieceDao` runs its getter, which creates the database. The test adds no
  // entries: the three come with a new diary.
  expect(await executeCall(api, 'diaryPieceDao.getDiaries', [])).toHaveLength(3)
  expect(existsSync(file)).toBe(true)
})
