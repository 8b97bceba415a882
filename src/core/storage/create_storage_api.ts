/*
 * Joins the disk usage and the unused files behind one `StorageApi`, whose methods only pass their
 * arguments on. Both helpers share the same jobs and settings, so a running job is visible to
 * either.
 */
import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { DiskUsageManager } from './disk_usage_manager.ts'
import type { StorageApi } from './storage_api.ts'
import { UnusedFiles } from './unused_files.ts'

export function createStorageApi(locator: ServiceLocator): StorageApi {
  const jobs = locator.get(Jobs)
  const settings = locator.get(KeyValueStore)
  const diskUsage = new DiskUsageManager({ paths: locator.get(PathHelper), jobs, settings })
  // The database is looked up only when a search or deletion needs it, so measuring folders
  // doesn't ask for it here.
  const unused = new UnusedFiles({ db: () => locator.get(AppDb), jobs, settings })
  return {
    measure: () => diskUsage.measure(),
    clear: (folder) => diskUsage.clear(folder),
    clearOther: (name, unsaved) => diskUsage.clearOther(name, unsaved),
    unusedFiles: (unsaved) => unused.find(unsaved),
    deleteUnused: (unsaved, paths) => unused.delete(unsaved, paths),
    deleteNoUsedImage: (unsaved) => unused.deleteLeftBehind(unsaved),
  }
}
