import { SyncFile } from '#common/records/sync/remote_file.ts'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import { DamagedSnapshot } from '#core/sync/snapshot/merge_snapshot.ts'

const minKeptSnapshots = 14

/** Returns the database snapshots among the files at a sync location, newest first. */
export function findSnapshots(files: readonly SyncFile[], { dbFilePrefix }: SyncConfig): SyncFile[] {
  const isSnapshot = ({ name }: SyncFile) =>
    name.includes(dbFilePrefix) && /(zip|sqlite|json)$/.test(name) && !/[/\\]/.test(name)
  return files.filter(isSnapshot).sort((a, b) => SyncFile.calvorinTime(b) - SyncFile.calvorinTime(a))
}

/**
 * Returns the snapshots that a sync may merge and delete by itself. This leaves out files without a time in their name, because
 * the user has put them there, and JSON snapshots of very old app versions: they can't be read here, but they may be the only
 * copy of their entries.
 */
export function findAutomaticSnapshots(files: readonly SyncFile[], config: SyncConfig): SyncFile[] {
  return findSnapshots(files, config).filter((file) => {
    return SyncFile.calvorinTime(file) > 0 && !file.name.endsWith('json')
  })
}

function isOwn({ name }: SyncFile, { deviceName }: SyncConfig): boolean {
  const ending = /_\d{14}_db\.zip$/.exec(name)?.[0]
  return ending !== undefined && name.endsWith(`_${deviceName}${ending}`)
}

/**
 * Returns the newest snapshot of each device by the time in its name. That device's clock may be wrong, so the snapshot that
 * was uploaded last is added too. Both times may be in whole seconds, so several snapshots can be the newest.
 */
function newestPerDevice(snapshots: readonly SyncFile[]): Set<SyncFile> {
  const newest = new Set<SyncFile>()
  for (const device of new Set(snapshots.map(SyncFile.deviceName))) {
    const own = snapshots.filter((file) => SyncFile.deviceName(file) === device)
    const newestTime = Math.max(...own.map(SyncFile.calvorinTime))
    const newestArrival = Math.max(1, ...own.map(({ createTime }) => createTime))
    for (const file of own) {
      if (SyncFile.calvorinTime(file) === newestTime || file.createTime === newestArrival) newest.add(file)
    }
  }
  return newest
}

/**
 * Returns the snapshots to merge: the newest of each other device. The single newest snapshot wouldn't be enough, because two
 * devices that sync at the same moment don't have each other's changes.
 *
 * Known snapshots of this device are skipped. An unknown snapshot with the name of this device comes from another device with
 * the same name, or this database was restored from an old backup. Such a snapshot is merged too, unless `filterSelf` is set.
 */
export function snapshotsToMerge(
  snapshots: readonly SyncFile[],
  config: SyncConfig,
  isKnown: (file: SyncFile) => boolean,
): SyncFile[] {
  const chosen = newestPerDevice(snapshots.filter((file) => !isOwn(file, config)))
  const isUnknownOwn = (file: SyncFile) => !config.filterSelf && isOwn(file, config) && !isKnown(file)
  return snapshots.filter((file) => chosen.has(file) || isUnknownOwn(file))
}

/**
 * Returns the snapshots to delete. The newest 14 stay. An older snapshot stays if it is the largest, if it couldn't be merged
 * yet, or if it is the newest of its device, because that device would otherwise upload a new one in every sync. Older
 * snapshots that are damaged are always deleted.
 */
export function snapshotsToDelete(
  snapshots: readonly SyncFile[],
  failures: ReadonlyMap<SyncFile, unknown>,
): SyncFile[] {
  const largest = snapshots.reduce<SyncFile | undefined>(
    (known, file) => (known && known.size > file.size ? known : file),
    undefined,
  )
  const kept = newestPerDevice(snapshots)
  return snapshots.slice(minKeptSnapshots).filter((file) => {
    const isDamaged = failures.get(file) instanceof DamagedSnapshot
    return isDamaged || !(file === largest || kept.has(file) || failures.has(file))
  })
}
