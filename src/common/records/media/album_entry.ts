import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { DiaryMedia } from './diary_media.ts'

/** Tabs of the album: one for the media of entries, one for the media of comments. */
export type AlbumTabType = 'diary' | 'comment'

/** An image, video, recording or file in the album, with just the data that is needed to show and open it. */
export interface AlbumMedia
  extends Pick<DiaryMedia, 'path' | 'name' | 'mediaType' | 'thumbnailPath' | 'duration'> {
  /** Width of the image or video, or 0 if its size is unknown. The same holds for `height`. */
  readonly width: number
  readonly height: number
}

/** An entry or comment whose photos and other media the album shows. The album also shows its text, and can open it. */
export interface AlbumEntry {
  /** Id of the entry. For a comment, this is the entry to which the comment belongs. */
  readonly diaryId: string
  readonly day: CalendarDay
  readonly time: Instant
  /** Beginning of the text of the entry or comment, in one line. */
  readonly words: string
  readonly medias: readonly AlbumMedia[]
}

/** The images of one day, among which the user can choose the one that the calendar shows. */
export interface DayCoverChoices {
  /** Id of this record: the value of `day` as text. */
  readonly id: string
  readonly day: CalendarDay
  readonly covers: readonly CoverChoice[]
}

export interface CoverChoice extends Pick<DiaryMedia, 'path' | 'name'> {
  readonly mediaType: 'image' | 'livePhoto'
  /** Whether the user has chosen this image for the day's cell in the calendar. */
  readonly isChosen: boolean
}
