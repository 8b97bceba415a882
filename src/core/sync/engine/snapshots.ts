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
 * Those to merge: the newest of all, and the newest of each other device. Two devices that sync at the same moment know
 * nothing of each other: whoever took the newest alone could miss what the other one has written, and for good if that
 * one is lost.
 */
export function snapshotsToMerge(
  snapshots: readonly SyncFile[],
  config: SyncConfig,
  knows: (file: SyncFile) => boolean,
): SyncFile[] {
  const chosen = new Set<SyncFile>()
  const [newest] = snapshots
  if (newest && !(config.filterSelf && isOwn(newest, config))) chosen.add(newest)
  for (const file of newestOfEach(snapshots.filter((file) => !isOwn(file, config)))) chosen.add(file)
  if (config.filterSelf) return [...chosen]
  // Two devices may go by the same name. Nothing else tells them apart, so none of the other's is passed over.
  for (const file of snapshots) if (isOwn(file, config) && !knows(file)) chosen.add(file)
  return [...chosen]
}

/**
 * All but the newest fourteen and the largest, but those that this diary still has to take over, and but the newest of
 * each device, which would otherwise hand it on anew at every run. One that is damaged is of no use to anybody. A phone
 * that was set back to an old backup may pass over its own snapshots, and have its last weeks nowhere else.
 */
export function snapshotsToDelete(
  snapshots: readonly SyncFile[],
  config: SyncConfig,
  knows: (file: SyncFile) => boolean,
  failures: ReadonlyMap<SyncFile, unknown>,
): SyncFile[] {
  const largest = snapshots.reduce<SyncFile | undefined>(
    (known, file) => (known && known.size > file.size ? known : file),
    undefined,
  )
  const kept = newestOfEach(snapshots)
  return snapshots.slice(keptSnapshots).filter((file) => {
    if (failures.get(file) instanceof DamagedSnapshot) return true
    const isWanted = failures.has(file) || (isOwn(file, config) && !knows(file))
    return !(isWanted || file === largest || kept.has(file))
  })
}
