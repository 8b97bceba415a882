import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { type MediaOwner, uniquePath } from './unique_path.ts'

interface Owner extends MediaOwner {
  readonly image: string
  readonly deleted: number
  readonly createTime: Millis
  readonly changed: Millis
}

const owners = `
  SELECT id AS diary, NULL AS comment, image, deleted, time AS createTime, update_time AS changed
  FROM vomo_diary_piece WHERE image <> '' AND (deleted = 0 OR deleted_time = 0)
  UNION ALL
  SELECT NULL, id, image, deleted, create_time, update_time FROM vomo_diary_comment WHERE image <> ''
  ORDER BY deleted, comment`

/**
 * Older versions kept the pictures of an entry or a comment as one text with commas between the paths. Each becomes a
 * row of its own. What lies in the recycle bin keeps its pictures too: they bear the time of its deletion, by which
 * they come back with it.
 *
 * Versions from 22 on have such rows already, but some lost pictures on the way there. What has no row at all is one of
 * these; a deleted row belongs to a picture that somebody has removed since.
 */
export function migratImagesToMedias(db: TableStore, version: number): void {
  for (const { diary, comment, image, deleted, createTime, changed } of db.all<Owner>(owners)) {
    const paths = new Set<string>()
    for (const [index, piece] of image.split(',').entries()) {
      if (piece === '') continue
      const path = uniquePath(db, piece, { diary, comment }, paths)
      paths.add(path)
      if (db.get('SELECT 1 FROM diary_media WHERE path = ? AND (deleted = 0 OR ?)', path, version >= 22))
        continue
      db.insertOrReplace(diaryMediaTable, {
        name: fileNameOf(piece),
        path,
        mediaType: 0,
        diary,
        comment,
        size: 0,
        position: index + 1,
        extra: '',
        deleted: deleted === 1,
        createTime,
        updateTime: deleted ? changed : createTime,
      })
    }
  }
}
