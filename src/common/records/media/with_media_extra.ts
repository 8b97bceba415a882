import type { DiaryMedia } from './diary_media.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'

/** Changes some values in the `extraInfo` of a photo or other media, and keeps the others. */
export const withMediaExtra = (media: DiaryMedia, known: Partial<DiaryMediaExtra>): DiaryMedia => ({
  ...media,
  extraInfo: { ...(media.extraInfo ?? DiaryMediaExtra.of({})), ...known },
})
