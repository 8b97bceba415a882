import { boolean, integer, real, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Additional data of an entry's media: the size of an image, and details about the video in a live photo. */
export const DiaryMediaExtra = record('DiaryMediaExtra', {
  /** Name under which the media's file is to be stored. The entry's text refers to the media by this name. */
  name: text().default(''),
  /** Whether the media is shown in the entry's text. Otherwise it is shown in the strip below the text. */
  isInDiary: boolean().default(false),
  width: real().default(0),
  height: real().default(0),
  /** Kind of live photo. In all numbers about live photos, -1 means that the file hasn't been examined yet. */
  livePhotoType: integer().default(-1),
  livePhotoVersion: integer().default(-1),
  livePhotoVideoOffset: integer().default(-1),
  livePhotoVideoPresentationTimestampUs: integer().default(-1),
  livePhotoIsMotionPhotoVersion: boolean().default(false),
  isPotentialLivePhoto: boolean().default(false),
})

export type DiaryMediaExtra = ReturnType<typeof DiaryMediaExtra.of>
