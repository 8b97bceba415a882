import type { AlbumEntry, DayOfCovers } from '#common/records/media/album_entry.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DayMs } from '#common/time/day_ms.ts'

/** Pictures, videos, recordings and files. It answers what is not deleted. */
export interface DiaryMediaDao {
  getAllExistMedias(): DiaryMediaTableData[]
  /**
   * Media that a text means by these keys, whichever entry has them, or had them until it was cut out there. Of several
   * with one key it is the one that was changed last.
   */
  getMediasByKeys(keys: readonly string[]): DiaryMedia[]
  /**
   * The album, newest first, up to today: what entries have that are of days before this one, or all of them. They come
   * in parts of at least so many entries, since fifty thousand photos at once would keep everybody else waiting.
   */
  getDiaryMedias(before: DayMs | null, atLeast: number): AlbumEntry[]
  /** What comments have, those of the newest first. */
  getCommentMedias(): AlbumEntry[]
  /** What the calendar could show for the days of a month, the newest day first. */
  getCoversOfMonth(month: DayMs): DayOfCovers[]
  /** Makes a picture the one that the calendar shows for a day. */
  setCover(path: string, day: DayMs): void
}
