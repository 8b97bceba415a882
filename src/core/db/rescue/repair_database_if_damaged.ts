import { AppDb } from '#core/db/app_db.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { hasContentSync } from '#core/files/has_content.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { isDatabaseIntact } from './is_database_intact.ts'
import { removeWalRecoveryBackup } from './wal_recovery_backup.ts'

/**
 * Checks the database for damage that makes no SQL statement fail. For example, an index that has lost an entry hides a row
 * without any error. Such damage is repaired as if a statement had failed.
 */
export async function repairDatabaseIfDamaged(locator: ServiceLocator): Promise<void> {
  const path = await locator.get(PathHelper).localDbPath()
  // A missing or empty database is restored or created when the page first asks for it, because the user's language isn't known
  // earlier.
  if (!hasContentSync(path)) return
  // The core opens the file first, and replaces it if it can't be read. SQLite deletes the WAL of the new file if another
  // thread still has an old, empty one open.
  const db = locator.get(AppDb)
  if (await db.withThread(() => isDatabaseIntact(path))) removeWalRecoveryBackup(path)
  else db.onDamage()
}
