import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { Millis } from '#common/time/millis.ts'

export interface MediaApi {
  /**
   * Copies a picked file into the image folder and answers the media as it is to be stored; the day of `time` becomes a
   * part of its name. A web link, and what is stored already, comes back as it went in. Said twice of the same media
   * with the same owner it makes one copy.
   */
  saveToLocal(media: DiaryMedia, time: Millis): Promise<DiaryMedia>
  /** Other pictures than those of the avatar folder stay. */
  deleteAvatar(path: string): Promise<void>
}
