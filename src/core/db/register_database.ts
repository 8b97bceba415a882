import { reasonOf } from '#common/errors/error_reason.ts'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { AppHelper } from '#core/device/app_helper.ts'
import { BugHelper } from '#core/errors/bug_helper.ts'
import type { Locator } from '#core/locator.ts'
import { News } from '#core/news.ts'
import { KVHelper } from '#core/settings/key_value_store.ts'
import { AppDb } from './app_db.ts'
import { isDamage } from './connection.ts'
import { reportChanges } from './report_changes.ts'
import { rescueFile } from './rescue/rescue_file.ts'
import { isLogDamaged } from './rescue/take_over_log.ts'

/** Where a bad spot turns up in the diary's file, whoever asks next gets a new file with all the rest. */
export function registerDatabase(locator: Locator, path: string): void {
  const news = locator.get(News)
  let isDamaged = false
  let hasTried = false
  let isRescued = false

  const open = () => AppDb.open(path, () => locator.get(AppHelper).setNeedUpdateDb())

  function rescue(): void {
    const { kept, days } = rescueFile(path)
    isRescued = true
    locator.get(KVHelper).put(damagedFile, [kept, ...days.map(String)])
  }

  function openRescued(): AppDb {
    if ((isDamaged || isLogDamaged(path)) && !isRescued && !hasTried) {
      hasTried = true
      try {
        rescue()
      } catch (error) {
        // A full disk, for one. What doesn't come by the bad spot goes on as before.
        locator.get(BugHelper).report(error, (error as Error).stack)
      }
    }
    try {
      return open()
    } catch (error) {
      if (isRescued || !isDamage((error as Error).cause)) throw error
      try {
        rescue()
      } catch (failure) {
        // Who makes room for the new file can open the diary then.
        throw reasonOf(failure) === 'errorNoSpace' ? failure : error
      }
      return open()
    }
  }

  locator.registerLazySingleton(AppDb, () => {
    const db = openRescued()
    reportChanges(db, (change) => news.say('dataChanged', change))
    db.onDamage = () => {
      if (isDamaged) return
      isDamaged = true
      // The work that has met it ends first.
      setImmediate(() => {
        db.close()
        locator.forget(AppDb)
        const tables = allSchemaEntities.map(({ sqlName }) => sqlName)
        news.say('dataChanged', { tables, diaries: null, leftDays: [] })
      })
    }
    return db
  })
}
