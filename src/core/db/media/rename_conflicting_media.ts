import { diaryMediaTable } from '#common/tables/media_table.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { nextUpdateTime } from '#core/db/next_update_time.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { resolvePathConflict } from './resolve_path_conflict.ts'

/**
 * Gives a picture in the image folder a new name, because a different picture has the same name. `size` is the size of the
 * picture's file. A media row with another stored size isn't this picture, and isn't changed. Rows from old app versions have
 * the size 0 and are accepted. The file also stays under its old name, which belongs to the other picture from now on. Returns
 * whether the picture was renamed.
 */
export function renameConflictingMedia(db: TableStore, name: string, size: number): boolean {
  return db.transaction(() => {
    const paths = JSON.stringify([name, `image/${name}`, `/image/${name}`])
    const medias = db.rows(diaryMediaTable, `WHERE path ${inJsonArray} AND size IN (?, 0)`, paths, size)
    for (const media of medias) {
      db.run('DELETE FROM diary_media WHERE path = ?', media.path)
      resolvePathConflict(db, { ...media, size, updateTime: nextUpdateTime(db, media.updateTime) })
    }
    return medias.length > 0
  })
}
