import { boolean, integer, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A picture's size, and what is known of the motion in a live photo. */
export const DiaryMediaExtra = record('DiaryMediaExtra', {
  /** The name under which the file is to be stored. */
  name: text().default(''),
  /** It stands within the entry's body, not in the strip below. */
  isInDiary: boolean().default(false),
  width: real().default(0),
  height: real().default(0),
  /** -1 here and in the next three: nobody has looked yet. 0 is an answer. */
  livePhotoType: integer().default(-1),
  livePhotoVersion: integer().default(-1),
  livePhotoVideoOffset: integer().default(-1),
  livePhotoVideoPresentationTimestampUs: integer().default(-1),
  livePhotoIsMotionPhotoVersion: boolean().default(false),
  isPotentialLivePhoto: boolean().default(false),
})

export type DiaryMediaExtra = ReturnType<typeof DiaryMediaExtra.of>
