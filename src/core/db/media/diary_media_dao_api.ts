import type { AlbumMedias } from '#common/records/media/album_medias.ts'
import type { DiaryMediaTableCompanion, DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { DayRange } from '#core/db/entries/diary_piece_dao_api.ts'

/** Pictures, videos, recordings and files. Unless a call says otherwise, it answers what is not deleted. */
export interface DiaryMediaDao {
  getMediasByDiaries(diaryIds: readonly string[]): DiaryMediaTableData[]
  getMediasByComments(commentIds: readonly string[]): DiaryMediaTableData[]
  /** Deleted ones too. */
  getAllMedias(): DiaryMediaTableData[]
  getAllExistMedias(): DiaryMediaTableData[]
  getVideosWithThumbnailPath(): DiaryMediaTableData[]
  getNoThumbnailVideos(): DiaryMediaTableData[]

  /**
   * The album: what entries have, those of the newest first, up to today unless other days are asked for. Ask for one
   * year after another: fifty thousand photos at once would keep everybody else waiting for a second.
   */
  getDiaryMedias(days: DayRange): AlbumMedias
  /** What comments have, those of the newest first. */
  getCommentMedias(): AlbumMedias

  /** Puts each row in the place of the one with its path. */
  addAll(medias: readonly DiaryMediaTableCompanion[]): void
  /** Writes the rows over whatever is stored; columns that they leave out, and those with null, stay. */
  updateMedias(medias: readonly DiaryMediaTableCompanion[]): void
  /** Makes a picture the one that the calendar shows for a day. */
  setCover(path: string, day: DayMs): void
}
