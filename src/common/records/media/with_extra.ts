import type { DiaryMedia } from './diary_media.ts'
import { DiaryMediaExtra } from './diary_media_extra.ts'

/** A medium of which more is known now. What was known before stays. */
export const withExtra = (media: DiaryMedia, known: Partial<DiaryMediaExtra>): DiaryMedia => ({
  ...media,
  extraInfo: { ...(media.extraInfo ?? DiaryMediaExtra.of({})), ...known },
})
