import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { Locator } from '#core/locator.ts'
import { Recordings } from '#core/recordings/recordings.ts'
import { Storage } from './storage.ts'
import type { StorageApi } from './storage_api.ts'
import { deleteNoUsedImage, deleteUnused, unusedFiles } from './unused_files.ts'

export function createStorageApi(locator: Locator): StorageApi {
  const db = () => locator.get(AppDb)
  const storage = new Storage({
    paths: locator.get(PathHelper),
    jobs: locator.get(Jobs),
    recordings: locator.get(Recordings),
  })
  return {
    measure: () => storage.measure(),
    clear: (folder) => storage.clear(folder),
    clearOther: (name) => storage.clearOther(name),
    unusedFiles: () => unusedFiles(db()),
    deleteUnused: (paths) => deleteUnused(db(), (name) => paths.includes(name)),
    deleteNoUsedImage: () => deleteNoUsedImage(db()),
  }
}
