import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import { DisplayFileResolver } from '#core/pictures/display_file_resolver.ts'
import { Recordings } from '#core/recordings/recordings.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { AppDb } from './app_db.ts'
import { reportChanges } from './report_changes.ts'
import { DailyCopy } from './rescue/daily_copy.ts'
import { RescuingDatabaseOpener } from './rescue/rescuing_database_opener.ts'

/**
 * Registers the database in the service locator, and reports every change to the page. After damage was found, the next
 * `locator.get(AppDb)` opens the repaired file.
 */
export function addDatabaseToLocator(locator: ServiceLocator, path: string, copy: string): void {
  const news = locator.get(PageEventBus)
  const file = new RescuingDatabaseOpener(locator, path, copy)
  const dailyCopy = new DailyCopy(copy, () => locator.getIfCreated(AppDb))
  locator.registerLazySingleton(DailyCopy, () => dailyCopy)
  let isDamaged = false
  locator.registerLazySingleton(AppDb, () => {
    const db = file.open(isDamaged)
    dailyCopy.schedule()
    reportChanges(db, (change) => {
      dailyCopy.schedule()
      news.emit('dataChanged', change)
    })
    // Also deletes the cached files that belong to the deleted media files. If some of them stay, this does no harm, so the
    // user isn't told of an error.
    db.beforeFilesDeleted = (files) => {
      const deletions = [
        locator.get(DisplayFileResolver).deleteDerivedFiles(files),
        locator.get(Recordings).deleteOriginalsOf(files),
      ]
      void Promise.all(deletions).catch(() => {})
    }
    const reopen = async () => {
      if (!db.isOpen) return
      await db.closeForReplacement()
      locator.forget(AppDb)
      const tables = allSchemaEntities.map(({ sqlName }) => sqlName)
      news.emit('dataChanged', { tables, diaries: null, leftDays: [] })
    }
    db.onDamage = () => {
      if (isDamaged) return
      isDamaged = true
      // Wait until the SQL statement that found the damage has returned to its caller. Then close the database.
      setImmediate(reopen)
    }
    db.onDiskFull = () => file.releaseReservedSpace()
    const spaceAvailable = file.whenSpaceAvailable()
    if (db.hasExclusiveLock) void spaceAvailable.then(reopen)
    return db
  })
}
