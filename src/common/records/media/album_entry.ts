import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { DiaryMedia } from './diary_media.ts'

/** Tabs of the album: media of entries, and media of comments. */
export type AlbumTabType = 'diary' | 'comment'

/** An image, video, recording or file in the album, with just the data that is needed to show and open it. */
export interface AlbumMedia
  extends Pick<DiaryMedia, 'path' | 'name' | 'mediaType' | 'thumbnailPath' | 'duration'> {
  /** 0 if the size is unknown. The same holds for `height`. */
  readonly width: number
  readonly height: number
}

/** An entry or comment that has media. The album shows its text, and opens it. */
export interface AlbumEntry {
  /** Id of the entry, or of the entry to which the comment belongs. */
  readonly diaryId: string
  readonly day: CalendarDay
  readonly time: Instant
  /** Beginning of the text of the entry or comment, in one line. */
  readonly words: string
  readonly medias: readonly AlbumMedia[]
}

/** The images of one day. The calendar shows one of them. */
export interface DayCoverChoices {
  /** The value of `day` as text. */
  readonly id: string
  readonly day: CalendarDay
  readonly covers: readonly CoverChoice[]
}

export interface CoverChoice extends Pick<DiaryMedia, 'path' | 'name'> {
  readonly mediaType: 'image' | 'livePhoto'
  /** Whether the user has chosen this image for its day. */
  readonly isChosen: boolean
}
