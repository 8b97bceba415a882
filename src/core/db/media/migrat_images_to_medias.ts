import { fileNameOf } from '#common/files/file_name_of.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { type MediaOwner, uniqueMediaPath } from './unique_media_path.ts'

interface Owner extends MediaOwner {
  readonly image: string
  readonly deleted: number
  readonly createTime: Instant
  readonly changed: Instant
}

const owners = `
  SELECT id AS diary, NULL AS comment, image, deleted, time AS createTime, update_time AS changed
  FROM vomo_diary_piece WHERE image <> '' AND (deleted = 0 OR deleted_time = 0)
  UNION ALL
  SELECT NULL, id, image, deleted, create_time, update_time FROM vomo_diary_comment WHERE image <> ''
  ORDER BY deleted, comment`

/**
 * Older app versions stored the pictures of an entry or a comment as one text, with commas between the paths. This function
 * creates a media row for each picture. Pictures of deleted entries get the time of the deletion, so that they are restored
 * together with the entry (`set_deletion_state.ts`).
 *
 * Databases from version 22 on already have media rows, but some pictures were lost in that migration. So a picture without any
 * row is added again, while a deleted row means that the user has removed the picture.
 */
export function migratImagesToMedias(db: TableStore, version: number): void {
  for (const { diary, comment, image, deleted, createTime, changed } of db.all<Owner>(owners)) {
    const paths = new Set<string>()
    for (const [index, piece] of image.split(',').entries()) {
      if (piece === '') continue
      const path = uniqueMediaPath(db, piece, { diary, comment }, paths)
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
