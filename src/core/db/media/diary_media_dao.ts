/*
 * Builds the data access object for media rows on top of one `TableStore`. Reads of rows that
 * aren't deleted share one helper, batch writes run in a transaction, so that they are saved
 * completely or not at all, and albums and covers are delegated to their own modules.
 */
import { DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { commentAlbum, diaryAlbum } from './album.ts'
import type { DiaryMediaDao } from './diary_media_dao_api.ts'
import { setCover } from './set_cover.ts'

export function createDiaryMediaDao(db: TableStore): DiaryMediaDao {
  // Conditions go into the SQL as text, while ids are bound as a parameter: a whole list travels
  // as one JSON string.
  const liveRows = (condition = 'true', ...ids: string[]) =>
    db.rows(diaryMediaTable, `WHERE deleted = 0 AND ${condition}`, ...ids)

  return {
    getMediasByDiaries: (diaryIds) => liveRows(`diary ${isOneOf}`, JSON.stringify(diaryIds)),
    getMediasByComments: (commentIds) => liveRows(`comment ${isOneOf}`, JSON.stringify(commentIds)),
    getAllMedias: () => db.rows(diaryMediaTable),
    getAllExistMedias: () => liveRows(),
    getVideosWithThumbnailPath: () => liveRows('media_type = 1 AND thumbnail_path IS NOT NULL'),
    getNoThumbnailVideos: () => liveRows('media_type = 1 AND thumbnail_path IS NULL'),

    getDiaryMedias: (days) => diaryAlbum(db, days),
    getCommentMedias: () => commentAlbum(db),

    addAll: (medias) =>
      db.transaction(() => {
        for (const media of medias) db.insertOrReplace(diaryMediaTable, media)
      }),

    updateMedias: (medias) =>
      db.transaction(() => {
        for (const media of medias.map(DiaryMediaTableData.toCompanion)) {
          const { path = '' } = media
          // Zero changed rows means that no row has this path yet, so the media is inserted
          // instead.
          if (db.update(diaryMediaTable, media, 'path = ?', path) === 0) db.insert(diaryMediaTable, media)
        }
      }),

    setCover: (path, day) => setCover(db, path, day),
  }
}
