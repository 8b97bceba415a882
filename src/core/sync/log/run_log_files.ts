import { mkdir, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import type { SyncRemoteType } from '#common/records/sync/sync_run_config.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'
import type { SyncLogFile } from '#core/sync/sync_api.ts'

const keptFiles = 9

/** Returns the name that the log uses for a type of sync location. */
export const syncLocationLabel = (type: SyncRemoteType): string =>
  ({
    local: S.logPlaceFolder,
    localNetwork: S.logPlaceNearby,
    aDrive: 'aDrive',
    webDav: 'WebDav',
    iCloud: 'iCloud',
    baidu: S.syncServiceBaidu,
  })[type]

/** Returns the path of the log file for a sync. Creates its folder. */
export async function logFileOf(logDir: string, type: SyncRemoteType, runName: string): Promise<string> {
  const folder = join(logDir, 'log')
  await mkdir(folder, { recursive: true, mode: 0o700 })
  return join(folder, `${syncLocationLabel(type)}_${runName}.log`)
}

/** Returns the log files of the last syncs, newest first. */
export async function getSyncHistoryLogFiles(logDir: string): Promise<SyncLogFile[]> {
  const entries = await readdir(logDir, { recursive: true, withFileTypes: true }).catch(() => [])
  const files = entries.filter((entry) => entry.isFile())
  const found = await Promise.all(
    files.map(async ({ parentPath, name }) => {
      const path = join(parentPath, name)
      const { size, mtimeMs } = await stat(path)
      return { path, name, size, changed: Math.trunc(mtimeMs) as Instant }
    }),
  )
  return found.sort((a, b) => b.changed - a.changed)
}

export async function removeOldLogFiles(logDir: string): Promise<void> {
  const files = await getSyncHistoryLogFiles(logDir)
  for (const { path } of files.slice(keptFiles)) await rm(path, { force: true })
}
