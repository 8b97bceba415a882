/*
 * Registers the importer as a lazy singleton whose log passes its pieces on as events.
 */
import { AppDb } from '#core/db/app_db.ts'
import { EventBus } from '#core/event_bus.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/path_helper.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import type { Locator } from '#core/locator.ts'
import { SyncLog } from '#core/sync/log/sync_log.ts'
import { Importer } from './importer.ts'

export function registerImport(locator: Locator): void {
  locator.registerLazySingleton(Importer, () => {
    const log = new SyncLog((piece) => locator.get(EventBus).emit('importLogged', piece))
    return new Importer({
      // A function, so the database is looked up at each call instead of being fixed when the
      // importer is built.
      db: () => locator.get(AppDb),
      log,
      jobs: locator.get(Jobs),
      paths: locator.get(PathHelper),
      allowed: locator.get(AllowedPaths),
    })
  })
}
