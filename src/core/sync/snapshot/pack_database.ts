import { mkdtemp } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import type { AppDb } from '#core/db/app_db.ts'
import { recordEditsInSnapshot } from '#core/db/merge/crdt_history_table.ts'
import { writeFileMark } from '#core/db/merge/detect_restored_backup.ts'
import { databaseFingerprint } from '#core/db/merge/known_snapshots.ts'
import { isDatabaseIntact } from '#core/db/rescue/is_database_intact.ts'
import { hasWalRecoveryBackup } from '#core/db/rescue/wal_recovery_backup.ts'
import { TableStore } from '#core/db/table_store.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import { deleteDirectory } from '#core/files/delete_directory.ts'
import { archive } from '#core/files/zip_folder.ts'

interface Options {
  readonly allowed: AllowedPaths
  readonly password: string | undefined
}

/** Writes a snapshot of the database: an archive with the single file `db.sqlite`. Returns the fingerprint of its content. */
export async function packDatabase(db: AppDb, path: string, options: Options): Promise<string> {
  const folder = await mkdtemp(join(dirname(path), 'pack-'))
  try {
    const file = join(folder, 'db.sqlite')
    await db.backupTo(file)
    if (hasWalRecoveryBackup(db.path) && !(await isDatabaseIntact(file))) {
      db.onDamage()
      throw new Error('The database is damaged, so no snapshot of it is created')
    }
    const copy = new TableStore(file)
    copy.run('PRAGMA synchronous = OFF')
    const state = await prepareForSharing(copy, db).finally(() => copy.close())
    await archive(folder, path, options)
    return state
  } finally {
    await deleteDirectory(folder)
  }
}

/**
 * Prepares a copy of the database for other devices. Updates the edit histories, which they need for merging. Removes earlier
 * texts, because these may contain what the user has deleted since. Returns the fingerprint of the copy.
 */
async function prepareForSharing(copy: TableStore, db: AppDb): Promise<string> {
  await recordEditsInSnapshot(copy, db)
  writeFileMark(db)
  copy.run('DELETE FROM diary_known_text')
  return databaseFingerprint(copy)
}
