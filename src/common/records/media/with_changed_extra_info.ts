import type { DiaryMedia } from './diary_media.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'

/** Returns a photo or other media with some values of its `extraInfo` changed. The others stay as they are. */
export const withChangedExtraInfo = (media: DiaryMedia, changes: Partial<DiaryMediaExtra>): DiaryMedia => ({
  ...media,
  extraInfo: { ...(media.extraInfo ?? DiaryMediaExtra.of({})), ...changes },
})
