import { copyFileSync, existsSync, renameSync, rmSync, statfsSync, statSync } from 'node:fs'
import { dirname } from 'node:path'
import { draftSuffix } from '#core/files/atomic_files.ts'
import { hasFreeSpace } from '#core/files/free_space.ts'
import { hasContentSync } from '#core/files/has_content.ts'
import { removeDatabase } from './remove_database.ts'

/** Returns the path of the database backup that is made before SQLite applies the WAL of a killed process. */
export const walRecoveryBackupPath = (path: string): string => `${path}-before`

/**
 * Backs up the database file if there is a WAL beside it. SQLite applies any WAL that it finds. If a backup program has
 * restored the database file but not the WAL, they don't match, and applying the WAL hides entries of both files. The database
 * must not be open.
 */
export function backUpBeforeWalRecovery(path: string): void {
  const backup = walRecoveryBackupPath(path)
  if (!hasContentSync(path) || !hasContentSync(`${path}-wal`) || existsSync(backup)) return
  // Don't use the last free disk space for the backup: the database itself needs it.
  if (!hasFreeSpace(statSync(path).size, statfsSync(dirname(path)))) return
  try {
    copyFileSync(path, backup + draftSuffix)
    renameSync(backup + draftSuffix, backup)
  } catch {
    // The disk is full. The database is opened without a backup.
    rmSync(backup + draftSuffix, { force: true })
  }
}

/**
 * Whether there is a backup from before a WAL was applied. It means that nobody has checked yet whether the WAL matched the
 * database.
 */
export const hasWalRecoveryBackup = (path: string): boolean => existsSync(walRecoveryBackupPath(path))

/** Deletes the backup made before a WAL was applied. Call this when the database has turned out to be undamaged. */
export const removeWalRecoveryBackup = (path: string): void => removeDatabase(walRecoveryBackupPath(path))
