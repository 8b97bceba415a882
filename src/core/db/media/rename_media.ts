import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { resolvePathConflict } from './resolve_path_conflict.ts'

/**
 * Gives a stored picture another name, its file with it, if that has the size that the picture had when it was taken
 * in. The old file stays for whoever has the name from now on.
 */
export function renameMedia(db: TableStore, path: string, size: number): boolean {
  return db.transaction(() => {
    const media = db.row(diaryMediaTable, 'WHERE path = ? AND size = ?', path, size)
    if (!media) return false
    db.run('DELETE FROM diary_media WHERE path = ?', path)
    resolvePathConflict(db, { ...media, updateTime: nextUpdateTime(db, media.updateTime) })
    return true
  })
}
