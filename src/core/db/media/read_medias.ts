import { Logger } from '#common/logging/logger.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { findMedia } from '#common/records/media/find_media.ts'
import { withChangedExtraInfo } from '#common/records/media/with_changed_extra_info.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/media_table.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { replacementPathSql } from './current_media_path.ts'
import { mediaKeySql } from './media_conditions.ts'

const logger = new Logger('AppDb')

/** Returns the media of entries or comments, in the order in which they are shown. */
export function readMedias(
  db: TableStore,
  owner: 'diary' | 'comment',
  owners: readonly { readonly id: string }[],
): DiaryMedia[] {
  return mediasOf(
    db.rows(
      diaryMediaTable,
      // Two devices may have given the same position to different media. Sorting by path too makes the order equal on both.
      `WHERE deleted = 0 AND ${owner} ${inJsonArray} ORDER BY position, path`,
      JSON.stringify(owners.map(({ id }) => id)),
    ),
  )
}

/** Returns the photo or other media with this path, even if it is deleted. */
export const mediaAtPath = (db: TableStore, path: string): DiaryMedia | undefined =>
  mediasOf(db.rows(diaryMediaTable, 'WHERE path = ?', path))[0]

/** See `DiaryMediaDao.getMediasByKeys`. */
export function mediasByKeys(db: TableStore, keys: readonly string[]): DiaryMedia[] {
  const rows = db.rows(
    diaryMediaTable,
    `WHERE ${mediaKeySql('diary_media')} ${inJsonArray} AND ${replacementPathSql('diary_media')} IS NULL
     ORDER BY update_time DESC, deleted`,
    JSON.stringify(keys),
  )
  const medias = mediasOf(rows)
  return keys.flatMap((name) => {
    const media = findMedia(medias, name)
    if (!media) return []
    return { ...withChangedExtraInfo(media, { name, isInDiary: true }), deleted: false }
  })
}

function mediasOf(rows: readonly DiaryMediaTableData[]): DiaryMedia[] {
  return rows.flatMap((row) => {
    try {
      return DiaryMedia.toModel(row)
    } catch (error) {
      // Skip a media row that can't be read, instead of failing for all: it may have a media type that only newer app versions
      // know.
      logger.severe('Skipped an invalid media row', error)
      return []
    }
  })
}
