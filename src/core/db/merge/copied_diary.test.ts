import { join } from 'node:path'
import fc from 'fast-check'
import { expect, onTestFinished, test } from 'vitest'
import { plainTextFromBody } from '#common/body/body_from_plain_text.ts'
import { DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { TableStore } from '#core/db/table_store.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { recordEditsInSnapshot } from './crdt_history_table.ts'
import { writeFileMark } from './detect_restored_backup.ts'
import { markTextsShared, neverSharedTexts, textsChangedSinceShared } from './last_shared_texts.ts'

function open(path: string): AppDb {
  const db = AppDb.open(path)
  onTestFinished(() => db.close())
  return db
}

async function copyOf(db: AppDb): Promise<AppDb> {
  const path = join(await testFolder(), 'db.sqlite')
  await db.backupTo(path)
  return open(path)
}

function restart(db: AppDb): AppDb {
  db.close()
  return open(db.path)
}

const textOf = (db: AppDb) => plainTextFromBody(db.diaryPieceDao.queryDiaryById('a')?.event ?? '')

function insertWord(db: AppDb, word: string, place: number): void {
  const diary = db.diaryPieceDao.queryDiaryById('a')
  if (!diary) throw new Error('The entry is missing')
  const words = textOf(db).split(' ')
  const event = bodyOf(words.toSpliced(place % (words.length + 1), 0, word).join(' '))
  db.diaryPieceDao.saveDiary({ ...diary, event }, diary)
}

/** Does with the database what an upload does, and returns the snapshot as another device opens it. */
async function upload(db: AppDb): Promise<AppDb> {
  const sent = [...textsChangedSinceShared(db), ...neverSharedTexts(db, { ids: 'SELECT ?', values: ['a'] })]
  const path = join(await testFolder(), 'db.sqlite')
  await db.backupTo(path)
  const copy = new TableStore(path)
  await recordEditsInSnapshot(copy, db)
  writeFileMark(db)
  copy.run('DELETE FROM diary_known_text')
  copy.close()
  markTextsShared(db, sent)
  const snapshot = await AppDb.openCopy(path)
  onTestFinished(() => snapshot.close())
  return snapshot
}

test.each([
  ['while it was stopped', 'both upload first'],
  ['while it was stopped', 'the phone receives first'],
  ['while it was stopped', 'the copy receives first'],
  ['while it was running, and restarted later', 'the phone receives first'],
  ['while it was running, and restarted later', 'the copy receives first'],
] as const)(
  'a diary that was copied %s and continued in both places keeps all words (%s)',
  async (copied, order) => {
    const edit = fc.tuple(fc.nat(9), fc.integer({ min: 1, max: 9 }))
    await fc.assert(
      fc.asyncProperty(edit, edit, async ([placeHere, timeHere], [placeThere, timeThere]) => {
        setClockOffset(0)
        let phone = await testDiary()
        const diary = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('Lake with Mum') }))
        phone.diaryPieceDao.saveDiary(diary, null)
        const copy = await copyOf(phone)
        if (copied === 'while it was stopped') phone = restart(phone)
        setClockOffset(timeHere * 60_000)
        insertWord(phone, 'soup', placeHere)
        if (copied === 'while it was running, and restarted later') phone = restart(phone)
        setClockOffset(timeThere * 60_000)
        insertWord(copy, 'rain', placeThere)
        setClockOffset(900_000)
        if (order === 'the phone receives first') await phone.merge(await upload(copy))
        if (order === 'the copy receives first') await copy.merge(await upload(phone))
        for (let round = 0; round < 3; round++) {
          const [fromPhone, fromCopy] = [await upload(phone), await upload(copy)]
          await phone.merge(fromCopy)
          await copy.merge(fromPhone)
        }
        expect(textOf(copy)).toBe(textOf(phone))
        expect(textOf(phone).split(/\s+/).toSorted()).toEqual(['Lake', 'Mum', 'rain', 'soup', 'with'])
      }),
      { numRuns: 6 },
    )
  },
)

test('a mood that was chosen after a backup stays, although the text was continued later in the restored backup', async () => {
  setClockOffset(0)
  let phone = await testDiary()
  const diary = DiaryPieceDataMapper.toModel(rowOf.diary('a', { event: bodyOf('Lake with Mum') }))
  const saved = phone.diaryPieceDao.saveDiary(diary, null)
  const restored = await copyOf(phone)
  setClockOffset(60_000)
  phone.diaryPieceDao.saveDiary({ ...saved, mood: 'happy' }, saved)
  phone = restart(phone)
  setClockOffset(120_000)
  insertWord(phone, 'soup', 0)
  setClockOffset(180_000)
  insertWord(restored, 'rain', 3)
  await phone.merge(await upload(restored))
  await restored.merge(await upload(phone))
  for (const db of [phone, restored]) {
    expect(db.diaryPieceDao.queryDiaryById('a')?.mood).toBe('happy')
    expect(textOf(db)).toBe('soup Lake with Mum rain')
  }
})
