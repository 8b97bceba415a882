import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { deleteDirectory } from '#core/files/delete_directory.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { SyncScheduler } from './control/sync_scheduler.ts'

/** Time in ms between the start of the core and the first sync, so that the page loads first. */
const startDelay = 5000

/** Starts the automatic syncs. Called once when the core starts. */
export function scheduleSyncs(locator: ServiceLocator): void {
  void deleteTemporaryFiles(locator.get(PathHelper))
  setTimeout(() => locator.get(SyncScheduler).schedule(), startDelay).unref()
}

/** Deletes temporary files of interrupted syncs. Files that a new sync creates meanwhile stay. */
async function deleteTemporaryFiles(paths: PathHelper): Promise<void> {
  for (const folder of [await paths.localSyncDir(), await paths.localRestoreDir()]) {
    try {
      for (const name of await readdir(folder)) await deleteDirectory(join(folder, name))
    } catch (error) {
      new Logger('SyncScheduler').warning(`Could not clear ${folder}`, error)
    }
  }
}
