import { boolean, integer, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Size of an image, and data about the video in a live photo. */
export const DiaryMediaExtra = record('DiaryMediaExtra', {
  /** The name under which the file is to be stored. The entry's text refers to the file by this name. */
  name: text().default(''),
  /** Whether the media is shown in the entry's text instead of in the strip below. */
  isInDiary: boolean().default(false),
  width: real().default(0),
  height: real().default(0),
  /** -1 in this and the next three fields means that the file hasn't been examined yet. 0 is a result. */
  livePhotoType: integer().default(-1),
  livePhotoVersion: integer().default(-1),
  livePhotoVideoOffset: integer().default(-1),
  livePhotoVideoPresentationTimestampUs: integer().default(-1),
  livePhotoIsMotionPhotoVersion: boolean().default(false),
  isPotentialLivePhoto: boolean().default(false),
})

export type DiaryMediaExtra = ReturnType<typeof DiaryMediaExtra.of>
