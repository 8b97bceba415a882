import { randomBytes } from 'node:crypto'
import type { SyncConfig } from '#common/records/sync/sync_run_config.ts'
import type { Instant } from '#common/time/instant.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'

/**
 * Returns a name for a sync that contains the app version, the device and the time, such as
 * CalvorinDiary_3.2.0_Pixel8_20240102030405.
 */
export function runName({ dbFilePrefix, deviceName }: SyncConfig, version: string, time: Instant): string {
  return [dbFilePrefix, version, deviceName, formatLocalTimestamp(time).replace(/\D/g, '').slice(0, 14)].join(
    '_',
  )
}

/**
 * Returns a unique name for a snapshot. It contains random characters, because two devices may have the same name and sync in
 * the same second.
 */
export function snapshotName(config: SyncConfig, version: string, time: Instant): string {
  const mark = randomBytes(3).toString('hex')
  return `${runName(config, `${version}-${mark}`, time)}_db.zip`
}
