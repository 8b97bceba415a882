import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { resolvePathConflict } from './resolve_path_conflict.ts'

/**
 * Gives a stored picture and its file a new path, because another picture has the same name. `size` is the size of the file on
 * the disk. If it isn't the stored size, the file isn't this picture, and nothing happens. The old file stays, for the picture
 * that has the name from now on.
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
