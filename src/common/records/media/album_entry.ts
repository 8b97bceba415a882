import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { DiaryMedia } from './diary_media.ts'

/** What entries have, or what comments have. */
export type AlbumTabType = 'diary' | 'comment'

/** A picture, film, sound or file as the album gets it: no more than it takes to show and to open it. */
export interface AlbumMedia
  extends Pick<DiaryMedia, 'path' | 'name' | 'mediaType' | 'thumbnailPath' | 'duration'> {
  /** 0 here and in the next one where nobody knows. */
  readonly width: number
  readonly height: number
}

/** An entry or a comment that has media. The album shows the words of the one who has them, and leads there. */
export interface AlbumEntry {
  /** The entry, or the one that the comment was written on. */
  readonly diaryId: string
  readonly day: DayMs
  readonly time: Millis
  /** How its words begin, in one line. */
  readonly words: string
  readonly medias: readonly AlbumMedia[]
}

/** The pictures of one day. The calendar shows one of them. */
export interface DayOfCovers {
  /** The day as a text. */
  readonly id: string
  readonly day: DayMs
  readonly covers: readonly Cover[]
}

export interface Cover extends Pick<DiaryMedia, 'path' | 'name'> {
  readonly mediaType: 'image' | 'livePhoto'
  /** The person has chosen it for its day. */
  readonly isChosen: boolean
}
