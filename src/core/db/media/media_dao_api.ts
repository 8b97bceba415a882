import type { AlbumEntry, DayCoverChoices } from '#common/records/media/album_entry.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { DiaryMediaTableData } from '#common/tables/media_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/**
 * Methods for photos, videos, recordings and other files. Unless a method says otherwise, it returns media that aren't deleted.
 */
export interface DiaryMediaDao {
  getAllExistMedias(): DiaryMediaTableData[]
  /**
   * Returns the media to which a text refers by these keys. They may belong to any entry, or may have been cut out of their
   * entry. If several have the same key, the one that was changed last is returned.
   */
  getMediasByKeys(keys: readonly string[]): DiaryMedia[]
  /**
   * Returns media of entries for the album, newest first, up to today. `before` limits it to earlier days. Each call returns
   * whole days with at least `atLeast` entries: reading 50,000 photos at once would block the core.
   */
  getDiaryMedias(before: CalendarDay | null, atLeast: number): AlbumEntry[]
  /** Returns media of comments for the album, newest comment first. */
  getCommentMedias(): AlbumEntry[]
  /** Returns the photos from which the user can choose calendar covers for a month, latest day first. */
  getCoversOfMonth(month: CalendarDay): DayCoverChoices[]
  /** Sets the photo that the calendar shows for a day. */
  setCover(path: string, day: CalendarDay): void
}
