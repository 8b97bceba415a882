import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { DamagedSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'

const keptSnapshots = 14

/** The snapshots among the files of a folder, the newest first. */
export function snapshotsAmong(files: readonly SyncFile[], { dbFilePrefix }: SyncConfig): SyncFile[] {
  const isSnapshot = ({ name }: SyncFile) =>
    name.includes(dbFilePrefix) && /(zip|sqlite|json)$/.test(name) && !/[/\\]/.test(name)
  return files.filter(isSnapshot).sort((a, b) => SyncFile.calvorinTime(b) - SyncFile.calvorinTime(a))
}

/**
 * Snapshots that runs merge and clear away by themselves. What has no time in its name was put there by a person, and the
 * very old kind, which this version can't read, may be the only one of its years.
 */
export function snapshotsOfRuns(files: readonly SyncFile[], config: SyncConfig): SyncFile[] {
  return snapshotsAmong(files, config).filter((file) => {
    return SyncFile.calvorinTime(file) > 0 && !file.name.endsWith('json')
  })
}

function isOwn({ name }: SyncFile, { deviceName }: SyncConfig): boolean {
  const ending = /_\d{14}_db\.zip$/.exec(name)?.[0]
  return ending !== undefined && name.endsWith(`_${deviceName}${ending}`)
}

/**
 * The newest of each device. Where the place knows better than the clock in the device's pocket which one that is, that one
 * counts too. Both may tell the time in whole seconds, so it can be several.
 */
function newestOfEach(snapshots: readonly SyncFile[]): Set<SyncFile> {
  const newest = new Set<SyncFile>()
  for (const device of new Set(snapshots.map(SyncFile.deviceName))) {
    const own = snapshots.filter((file) => SyncFile.deviceName(file) === device)
    const named = Math.max(...own.map(SyncFile.calvorinTime))
    const arrived = Math.max(1, ...own.map(({ createTime }) => createTime))
    for (const file of own) {
      if (SyncFile.calvorinTime(file) === named || file.createTime === arrived) newest.add(file)
    }
  }
  return newest
}

/**
 * Snapshots to merge: the newest of each other device. Two that sync at the same moment know nothing of each other: whoever
 * took the newest of all alone could miss what the other one has written, and for good if that one is lost.
 *
 * The snapshots of this device are passed over, since the diary knows what it has made. A snapshot that bears its name
 * and isn't known is another's of that name, or the diary was set back to an old backup; unless the person filters this device.
 */
export function snapshotsToMerge(
  snapshots: readonly SyncFile[],
  config: SyncConfig,
  knows: (file: SyncFile) => boolean,
): SyncFile[] {
  const chosen = newestOfEach(snapshots.filter((file) => !isOwn(file, config)))
  const isMissed = (file: SyncFile) => !config.filterSelf && isOwn(file, config) && !knows(file)
  return snapshots.filter((file) => chosen.has(file) || isMissed(file))
}

/**
 * All but the newest fourteen and the largest, but those that this diary still has to take over, and but the newest of
 * each device, which would otherwise hand it on anew at every run. A damaged one is of no use to anybody.
 */
export function snapshotsToDelete(
  snapshots: readonly SyncFile[],
  failures: ReadonlyMap<SyncFile, unknown>,
): SyncFile[] {
  const largest = snapshots.reduce<SyncFile | undefined>(
    (known, file) => (known && known.size > file.size ? known : file),
    undefined,
  )
  const kept = newestOfEach(snapshots)
  return snapshots.slice(keptSnapshots).filter((file) => {
    const isDamaged = failures.get(file) instanceof DamagedSnapshot
    return isDamaged || !(file === largest || kept.has(file) || failures.has(file))
  })
}
