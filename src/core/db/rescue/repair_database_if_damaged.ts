import { existsSync } from 'node:fs'
import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { isDatabaseIntact } from './is_database_intact.ts'
import { removeWalRecoveryBackup } from './wal_recovery_backup.ts'

/**
 * Checks the database for damage that makes no SQL statement fail. For example, an index that has lost an entry hides a row
 * without any error. Such damage is repaired as if a statement had failed.
 */
export async function repairDatabaseIfDamaged(locator: ServiceLocator): Promise<void> {
  const path = await locator.get(PathHelper).localDbPath()
  // A missing database is created when the page first asks for it, because the user's language isn't known earlier.
  if (!existsSync(path)) return
  if (await isDatabaseIntact(path)) removeWalRecoveryBackup(path)
  else locator.get(AppDb).onDamage()
}
