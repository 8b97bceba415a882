import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import { FileTools } from '#core/files/file_tools.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import type { Locator } from '#core/locator.ts'
import { SyncControl } from './control/sync_control.ts'

/** First the page, then the net. */
const pause = 5000

/** The core has started: from now on the diary syncs by itself. */
export function scheduleSyncs(locator: Locator): void {
  void clearLeftovers(locator.get(PathHelper))
  setTimeout(() => locator.get(SyncControl).schedule(), pause).unref()
}

/** What earlier runs had no time to clear away. What a new one makes meanwhile stays. */
async function clearLeftovers(paths: PathHelper): Promise<void> {
  for (const folder of [await paths.localSyncDir(), await paths.localRestoreDir()]) {
    try {
      for (const name of await readdir(folder)) await FileTools.deleteDirectory(join(folder, name))
    } catch (error) {
      new Logger('SyncControl').warning(`Could not clear ${folder}`, error)
    }
  }
}
