import { copyFileSync, existsSync, renameSync, rmSync, statfsSync, statSync } from 'node:fs'
import { dirname } from 'node:path'
import { isRoomFor } from '#core/files/ensure_room.ts'
import { hasContentNow } from '#core/files/has_content.ts'
import { draftMark } from '#core/files/write_whole.ts'
import { removeDatabase } from './remove_database.ts'

/** Where the diary's file is kept as it was before a log went into it that a killed diary had left. */
export const fileBeforeLog = (path: string): string => `${path}-before`

/**
 * SQLite takes any log beside the file for its own. Where a backup has brought back an older file alone, the two don't fit,
 * and together they hide entries that each of them has. Nobody may have the file open.
 */
export function keepBeforeLog(path: string): void {
  const kept = fileBeforeLog(path)
  if (!hasContentNow(path) || !hasContentNow(`${path}-wal`) || existsSync(kept)) return
  // What little there is the diary needs itself.
  if (!isRoomFor(statSync(path).size, statfsSync(dirname(path)))) return
  try {
    copyFileSync(path, kept + draftMark)
    renameSync(kept + draftMark, kept)
  } catch {
    // On a full disk the diary opens all the same.
    rmSync(kept + draftMark, { force: true })
  }
}

/** Nobody has looked yet whether the two fit. */
export const isLogUnproven = (path: string): boolean => existsSync(fileBeforeLog(path))

/** The diary's file is sound. */
export const forgetBeforeLog = (path: string): void => removeDatabase(fileBeforeLog(path))
