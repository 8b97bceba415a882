/*
 * Binds one `TableStore` to the media queries and the cover update, so that callers pass only
 * keys, days or paths.
 */
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { commentAlbum, diaryAlbum } from './album.ts'
import { calendarCoverChoices } from './calendar_cover_choices.ts'
import type { DiaryMediaDao } from './media_dao_api.ts'
import { mediasByKeys } from './read_medias.ts'
import { setCover } from './set_calendar_cover.ts'

/**
 * `getAllExistMedias` returns raw rows, even those that `mediasByKeys` would skip as unreadable.
 * The inner `setCover` call reaches the imported function, not itself, because a property name
 * creates no variable.
 */
export const createMediaDao = (db: TableStore): DiaryMediaDao => ({
  getAllExistMedias: () => db.rows(diaryMediaTable, 'WHERE deleted = 0'),
  getMediasByKeys: (keys) => mediasByKeys(db, keys),
  getDiaryMedias: (before, atLeast) => diaryAlbum(db, before, atLeast),
  getCommentMedias: () => commentAlbum(db),
  getCoversOfMonth: (month) => calendarCoverChoices(db, month),
  setCover: (path, day) => setCover(db, path, day),
})
