import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import type { Locator } from '#core/locator.ts'
import { News } from '#core/news.ts'
import { DisplayImages } from '#core/pictures/display_images.ts'
import { Recordings } from '#core/recordings/recordings.ts'
import { AppDb } from './app_db.ts'
import { reportChanges } from './report_changes.ts'
import { DailyCopy } from './rescue/daily_copy.ts'
import { DiaryFile } from './rescue/diary_file.ts'

/** Tells of every change to the diary. Where a bad spot turns up in its file, whoever asks next gets the rescued one. */
export function registerDatabase(locator: Locator, path: string, copy: string): void {
  const news = locator.get(News)
  const file = new DiaryFile(locator, path, copy)
  const dailyCopy = new DailyCopy(copy, () => locator.made(AppDb))
  locator.registerLazySingleton(DailyCopy, () => dailyCopy)
  let isDamaged = false
  locator.registerLazySingleton(AppDb, () => {
    const db = file.open(isDamaged)
    dailyCopy.noteWrites()
    reportChanges(db, (change) => {
      dailyCopy.noteWrites()
      news.say('dataChanged', change)
    })
    // What is left in the cache is no reason to tell that they could not be deleted.
    db.onFilesLeave = (files) => {
      const forgotten = [locator.get(DisplayImages).forget(files), locator.get(Recordings).forget(files)]
      void Promise.all(forgotten).catch(() => {})
    }
    const openAnew = async () => {
      if (!db.isOpen) return
      await db.leave()
      locator.forget(AppDb)
      const tables = allSchemaEntities.map(({ sqlName }) => sqlName)
      news.say('dataChanged', { tables, diaries: null, leftDays: [] })
    }
    db.onDamage = () => {
      if (isDamaged) return
      isDamaged = true
      // The work that has met it ends first.
      setImmediate(openAnew)
    }
    db.onFull = () => file.giveRoom()
    const room = file.untilRoom()
    if (db.isAlone) void room.then(openAnew)
    return db
  })
}
