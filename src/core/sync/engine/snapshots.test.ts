/*
 * Checks which snapshots are merged and which are deleted, using made-up files whose size tells
 * them apart in the expected lists.
 */
import { expect, test } from 'vitest'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { DamagedSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'
import { findSnapshots, snapshotsToDelete, snapshotsToMerge } from './snapshots.ts'

const config = SyncConfig.local.of({
  deviceName: 'Phone',
  dbFilePrefix: 'CalvorinDiary',
  rootDir: '',
  mediaDir: '',
  filterSelf: false,
})

const snapshot = (device: string, day: number): SyncFile => {
  // Day 4 of Phone gives `CalvorinDiary_3.0.0_Phone_20261204120000_db.zip` with size 4. As
  // `createTime` is 0, only the time in the name can make a snapshot the newest.
  const name = `CalvorinDiary_3.0.0_${device}_202612${String(day).padStart(2, '0')}120000_db.zip`
  return { path: name, name, size: day, createTime: 0 }
}

test.each([
  ['merges unknown snapshots that have the name of this device', false, [4, 2]],
  ['skips all snapshots that have the name of this device if the user has chosen so', true, [2]],
])('%s', (_, filterSelf, merged) => {
  const all = [
    snapshot('Tablet', 1),
    snapshot('Tablet', 2),
    ...[3, 4, 5].map((day) => snapshot('Phone', day)),
  ]
  const unknown = snapshot('Phone', 4).name
  const choose = { ...config, filterSelf }
  // All but Phone 4 are known. Tablet 2 is still chosen, because only snapshots with this device's
  // name are checked for that.
  const chosen = snapshotsToMerge(findSnapshots(all, config), choose, ({ name }) => name !== unknown)
  expect(chosen.map(({ size }) => size)).toEqual(merged)
})

test('deletes only snapshots that are outdated or damaged', () => {
  const phone = Array.from({ length: 20 }, (_, index) => snapshot('Phone', index + 1))
  const large = {
    ...snapshot('Phone', 21),
    name: snapshot('Phone', 21).name.replace('202612', '202611'),
    size: 999,
  }
  const all = findSnapshots([...phone, snapshot('Tablet', 1), large], config)
  // Keyed by object, so these must be the same objects as in `all`.
  const failures = new Map<SyncFile, unknown>([
    [phone[1] as SyncFile, new Error('not in the net')],
    [phone[2] as SyncFile, new DamagedSnapshot()],
  ])
  const gone = snapshotsToDelete(all, failures)
  // Days 20 to 7 are the newest 14. Of the rest, Phone 2 stays as not yet merged, Tablet 1 as its
  // device's newest and `large` by its size; damaged Phone 3 goes.
  expect(gone.map(({ size }) => size)).toEqual([6, 5, 4, 3, 1])
})
