import { copyFileSync, existsSync, renameSync, rmSync, statfsSync, statSync } from 'node:fs'
import { dirname } from 'node:path'
import { draftSuffix } from '#core/files/atomic_files.ts'
import { hasFreeSpace } from '#core/files/free_space.ts'
import { hasContentNow } from '#core/files/has_content.ts'
import { removeDatabase } from './remove_database.ts'

/** Where the diary's file is kept as it was before a log went into it that a killed diary had left. */
export const preWalBackupPath = (path: string): string => `${path}-before`

/**
 * SQLite takes any log beside the file for its own. Where a backup has brought back an older file alone, the two don't fit,
 * and together they hide entries that each of them has. Nobody may have the file open.
 */
export function makePreWalBackup(path: string): void {
  const kept = preWalBackupPath(path)
  if (!hasContentNow(path) || !hasContentNow(`${path}-wal`) || existsSync(kept)) return
  // What little there is the diary needs itself.
  if (!hasFreeSpace(statSync(path).size, statfsSync(dirname(path)))) return
  try {
    copyFileSync(path, kept + draftSuffix)
    renameSync(kept + draftSuffix, kept)
  } catch {
    // On a full disk the diary opens all the same.
    rmSync(kept + draftSuffix, { force: true })
  }
}

/** Nobody has looked yet whether the two fit. */
export const hasPreWalBackup = (path: string): boolean => existsSync(preWalBackupPath(path))

/** The diary's file is sound. */
export const removePreWalBackup = (path: string): void => removeDatabase(preWalBackupPath(path))
