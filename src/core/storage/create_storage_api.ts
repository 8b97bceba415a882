import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import type { StorageApi } from './storage_api.ts'
import { StorageFolders } from './storage_folders.ts'
import { UnusedFiles } from './unused_files.ts'

export function createStorageApi(locator: Locator): StorageApi {
  const jobs = locator.get(Jobs)
  const settings = locator.get(KeyValueStore)
  const storage = new StorageFolders({ paths: locator.get(PathHelper), jobs, settings })
  const unused = new UnusedFiles({ db: () => locator.get(AppDb), jobs, settings })
  return {
    measure: () => storage.measure(),
    clear: (folder) => storage.clear(folder),
    clearOther: (name, unsaved) => storage.clearOther(name, unsaved),
    unusedFiles: (unsaved) => unused.find(unsaved),
    deleteUnused: (unsaved, paths) => unused.delete(unsaved, paths),
    deleteNoUsedImage: (unsaved) => unused.deleteLeftBehind(unsaved),
  }
}
