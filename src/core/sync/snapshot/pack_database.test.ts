import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { unarchive } from '#core/files/unarchive.ts'
import { packDatabase } from './pack_database.ts'

test('a sentence that was deleted since the last sync does not go to the place where devices meet', async () => {
  const secret = 'Nobody shall read this'
  const diaries = [rowOf.diary('a', { event: bodyOf(`Lake. ${secret}`) })]
  const db = await testDiary({ diaries })
  const opened = db.diaryPieceDao.queryDiaryById('a') as Diary
  db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf('Lake.') }, opened)
  const folder = await testFolder()
  const path = join(folder, 'snapshot.zip')
  await packDatabase(db, path, { allowed: new AllowedPaths([folder], db.path), password: undefined })
  await unarchive(path, folder)
  const snapshot = await readFile(join(folder, 'db.sqlite'), 'utf8')
  expect(snapshot).toContain('Lake.')
  expect(snapshot).not.toContain(secret)
})
