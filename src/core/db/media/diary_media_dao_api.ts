import type { AlbumMedias } from '#common/records/media/album_medias.ts'
import type { DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DayRange } from '#common/time/day_bounds.ts'
import type { DayMs } from '#common/time/day_ms.ts'

/** Pictures, videos, recordings and files. It answers what is not deleted. */
export interface DiaryMediaDao {
  getAllExistMedias(): DiaryMediaTableData[]
  /**
   * The album: what entries have, those of the newest first, up to today unless other days are asked for. Ask for one
   * year after another: fifty thousand photos at once would keep everybody else waiting for a second.
   */
  getDiaryMedias(days: DayRange): AlbumMedias
  /** What comments have, those of the newest first. */
  getCommentMedias(): AlbumMedias
  /** Makes a picture the one that the calendar shows for a day. */
  setCover(path: string, day: DayMs): void
}
