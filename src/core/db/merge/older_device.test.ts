import { copyFile } from 'node:fs/promises'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { afterEach, expect, onTestFinished, test } from 'vitest'
import type { Diary } from '#common/records/entries/diary.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { TableStore } from '#core/db/table_store.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { snapshotName } from '#core/sync/engine/run_name.ts'
import { writeHistoriesOfCopy } from './entry_histories.ts'
import { noteSnapshot } from './known_snapshots.ts'
import { changedTexts, markTextsShared } from './last_shared_texts.ts'

afterEach(() => setClockOffset(0))

/** A phone, and a device with an older app version, which compares only the update times of rows. */
async function family() {
  const phone = await testDiary({ diaries: [rowOf.diary('a', { event: bodyOf('Lake') })] })
  const folder = await testFolder()
  const path = join(folder, 'old.sqlite')
  await phone.backupTo(path)
  const old = new Database(path)
  onTestFinished(() => void old.close())
  for (const table of ['known_text', 'entry_history', 'known_snapshot', 'own_file']) {
    old.exec(`DROP TABLE diary_${table}`)
  }
  let files = 0
  const file = () => join(folder, `${++files}`)

  return {
    phoneWrites(text: string, at: number): void {
      setClockOffset(at)
      const opened = phone.diaryPieceDao.queryDiaryById('a') as Diary
      phone.diaryPieceDao.saveDiary({ ...opened, event: bodyOf(text) }, opened)
    },
    oldWrites(text: string, at: number): void {
      setClockOffset(at)
      old.prepare('UPDATE vomo_diary_piece SET event = ?, update_time = ?').run(bodyOf(text), now())
    },
    /** Returns the path of the uploaded snapshot. */
    async phoneSends(at: number): Promise<string> {
      setClockOffset(at)
      const sent = changedTexts(phone)
      const snapshot = file()
      await phone.backupTo(snapshot)
      const copy = new TableStore(snapshot)
      await writeHistoriesOfCopy(copy, phone)
      copy.close()
      markTextsShared(phone, sent)
      const name = { dbFilePrefix: 'CalvorinDiary', deviceName: 'Phone' }
      noteSnapshot(phone, snapshotName(name as never, '3.0.0', now()), 'its state')
      return snapshot
    },
    async phoneHears(): Promise<void> {
      const snapshot = file()
      await old.backup(snapshot)
      await copyFile(snapshot, `${snapshot}.copy`)
      const other = await AppDb.openCopy(`${snapshot}.copy`)
      await phone.merge(other).finally(() => other.close())
    },
    oldHears(snapshot: string): void {
      old.exec(`ATTACH '${snapshot}' AS there;
        INSERT OR REPLACE INTO vomo_diary_piece
        SELECT theirs.* FROM there.vomo_diary_piece AS theirs JOIN main.vomo_diary_piece AS ours USING (id)
        WHERE ours.update_time < theirs.update_time;
        DETACH there`)
    },
    says: () => [
      phone.diaryPieceDao.queryDiaryById('a')?.event,
      old.prepare("SELECT event FROM vomo_diary_piece WHERE id = 'a'").pluck().get(),
    ],
  }
}

type Family = Awaited<ReturnType<typeof family>>

/** Both devices send their snapshots before they receive the other's. */
async function meetAtOnce({ phoneSends, phoneHears, oldHears }: Family): Promise<void> {
  await phoneSends(9000)
  await phoneHears()
  oldHears(await phoneSends(10_000))
}

async function phoneFirst({ phoneSends, phoneHears, oldHears }: Family): Promise<void> {
  oldHears(await phoneSends(9000))
  await phoneHears()
  oldHears(await phoneSends(10_000))
}

async function oldFirst({ phoneSends, phoneHears, oldHears }: Family): Promise<void> {
  await phoneHears()
  oldHears(await phoneSends(9000))
}

test.each([
  ['it wrote later, and both sync at once', 1000, 2000, meetAtOnce, 'Lake dusk heron'],
  ['it wrote later, and the phone syncs first', 1000, 2000, phoneFirst, 'Lake dusk heron'],
  ['it wrote later, and syncs first', 1000, 2000, oldFirst, 'Lake dusk heron'],
  ['it wrote earlier, and syncs first', 2000, 1000, oldFirst, 'Lake heron dusk'],
  // The older app version drops its own text when it receives a later row.
  ['it wrote earlier, and the phone syncs first', 2000, 1000, phoneFirst, 'Lake dusk'],
])('words of an older version’s device: %s', async (_, phoneAt, oldAt, meet, text) => {
  const devices = await family()
  devices.phoneWrites('Lake dusk', phoneAt)
  devices.oldWrites('Lake heron', oldAt)
  await meet(devices)
  expect(devices.says()).toEqual([bodyOf(text), bodyOf(text)])
})

test('what an older version’s device puts in the place of words that it has heard of holds', async () => {
  const devices = await family()
  devices.phoneWrites('Lake dusk', 1000)
  devices.oldHears(await devices.phoneSends(3000))
  devices.oldWrites('Lake at dawn', 6000)
  await devices.phoneHears()
  expect(devices.says()).toEqual([bodyOf('Lake at dawn'), bodyOf('Lake at dawn')])
})
