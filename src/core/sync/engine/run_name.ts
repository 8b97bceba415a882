import type { SyncConfig } from '#common/records/sync/sync_config.ts'
import type { Millis } from '#common/time/millis.ts'
import { wallTime } from '#common/time/wall_clock.ts'

/** CalvorinDiary_3.2.0_Pixel8_20240102030405 */
export function runName({ dbFilePrefix, deviceName }: SyncConfig, version: string, time: Millis): string {
  return [dbFilePrefix, version, deviceName, wallTime(time).replace(/\D/g, '').slice(0, 14)].join('_')
}

/** A name that no other snapshot has: when summer time ends, an hour comes twice, and so would names of hourly runs. */
export function snapshotName(
  config: SyncConfig,
  version: string,
  time: Millis,
  taken: ReadonlySet<string>,
): string {
  const name = `${runName(config, version, time)}_db.zip`
  return taken.has(name) ? snapshotName(config, version, (time + 1000) as Millis, taken) : name
}
