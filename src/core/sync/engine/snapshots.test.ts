import { expect, test } from 'vitest'
import { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { snapshotsAmong, snapshotsToDelete, snapshotsToMerge } from './snapshots.ts'

const config = SyncConfig.local.of({
  deviceName: 'Phone',
  dbFilePrefix: 'CalvorinDiary',
  rootDir: '',
  mediaDir: '',
  filterSelf: true,
})

const snapshot = (device: string, day: number): SyncFile => {
  const name = `CalvorinDiary_3.0.0_${device}_202612${String(day).padStart(2, '0')}120000_db.zip`
  return { path: name, name, size: day, createTime: 0 }
}

test('a phone that was set back to an old backup and passes over its own snapshots leaves those that it has lost', () => {
  const days = Array.from({ length: 20 }, (_, index) => index + 1)
  const snapshots = snapshotsAmong(
    days.map((day) => snapshot('Phone', day)),
    config,
  )
  const lost = snapshot('Phone', 3).name
  const knows = ({ name }: SyncFile) => name !== lost
  expect(snapshotsToMerge(snapshots, config, knows)).toEqual([])
  const old = snapshotsToDelete(snapshots, config, knows, new Map()).map(({ name }) => name)
  expect(old).toEqual([6, 5, 4, 2, 1].map((day) => snapshot('Phone', day).name))
})
