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
import { recordEditsInSnapshot } from './crdt_history_table.ts'
import { addKnownSnapshot } from './known_snapshots.ts'
import { markTextsShared, textsChangedSinceShared } from './last_shared_texts.ts'

afterEach(() => setClockOffset(0))

/** Opens a phone, and a device with an older app version, which compares only the update times of rows. */
async function openDevices() {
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
    /** Lets the phone upload a snapshot of its database. Returns the path of the snapshot. */
    async phoneSends(at: number): Promise<string> {
      setClockOffset(at)
      const sent = textsChangedSinceShared(phone)
      const snapshot = file()
      await phone.backupTo(snapshot)
      const copy = new TableStore(snapshot)
      await recordEditsInSnapshot(copy, phone)
      copy.close()
      markTextsShared(phone, sent)
      const name = { dbFilePrefix: 'CalvorinDiary', deviceName: 'Phone' }
      addKnownSnapshot(phone, snapshotName(name as never, '3.0.0', now()), 'its state')
      return snapshot
    },
    async phoneMerges(): Promise<void> {
      const snapshot = file()
      await old.backup(snapshot)
      await copyFile(snapshot, `${snapshot}.copy`)
      const other = await AppDb.openCopy(`${snapshot}.copy`)
      await phone.merge(other).finally(() => other.close())
    },
    oldMerges(snapshot: string): void {
      old.exec(`ATTACH '${snapshot}' AS there;
        INSERT OR REPLACE INTO vomo_diary_piece
        SELECT theirs.* FROM there.vomo_diary_piece AS theirs JOIN main.vomo_diary_piece AS ours USING (id)
        WHERE ours.update_time < theirs.update_time;
        DETACH there`)
    },
    texts: () => [
      phone.diaryPieceDao.queryDiaryById('a')?.event,
      old.prepare("SELECT event FROM vomo_diary_piece WHERE id = 'a'").pluck().get(),
    ],
  }
}

type Devices = Awaited<ReturnType<typeof openDevices>>

/** Both devices send their snapshots before they receive the other's. */
async function syncAtOnce({ phoneSends, phoneMerges, oldMerges }: Devices): Promise<void> {
  await phoneSends(9000)
  await phoneMerges()
  oldMerges(await phoneSends(10_000))
}

async function phoneFirst({ phoneSends, phoneMerges, oldMerges }: Devices): Promise<void> {
  oldMerges(await phoneSends(9000))
  await phoneMerges()
  oldMerges(await phoneSends(10_000))
}

async function oldFirst({ phoneSends, phoneMerges, oldMerges }: Devices): Promise<void> {
  await phoneMerges()
  oldMerges(await phoneSends(9000))
}

test.each([
  ['it wrote last, and both sync at once', 1000, 2000, syncAtOnce, 'Lake dusk heron'],
  ['it wrote last, and the phone syncs first', 1000, 2000, phoneFirst, 'Lake dusk heron'],
  ['it wrote last, and it syncs first', 1000, 2000, oldFirst, 'Lake dusk heron'],
  ['it wrote first, and it syncs first', 2000, 1000, oldFirst, 'Lake heron dusk'],
  // The older app version drops its own text when it receives a row with a later update time.
  ['it wrote first, and the phone syncs first', 2000, 1000, phoneFirst, 'Lake dusk'],
])('merges the text of a device with an earlier version: %s', async (_, phoneAt, oldAt, sync, text) => {
  const devices = await openDevices()
  devices.phoneWrites('Lake dusk', phoneAt)
  devices.oldWrites('Lake heron', oldAt)
  await sync(devices)
  expect(devices.texts()).toEqual([bodyOf(text), bodyOf(text)])
})

test('accepts a text that an earlier version has replaced after a sync', async () => {
  const devices = await openDevices()
  devices.phoneWrites('Lake dusk', 1000)
  devices.oldMerges(await devices.phoneSends(3000))
  devices.oldWrites('Lake at dawn', 6000)
  await devices.phoneMerges()
  expect(devices.texts()).toEqual([bodyOf('Lake at dawn'), bodyOf('Lake at dawn')])
})
