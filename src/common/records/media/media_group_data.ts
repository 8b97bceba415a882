import { listOf, oneOf, text, textMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { mediaTypes } from './media_type.ts'

/** Media that an entry's text shows together. The embed contains this record as JSON text. */
export const MediaGroupData = record('MediaGroupData', {
  /** Keys of the media (see `mediaKeyOf`), in the order in which they are shown. */
  mediaKeys: listOf(text().codec),
  mediaType: oneOf(mediaTypes),
  /** Id of the group's layout (`MediaGroupTemplate`), or an empty string if it has none. */
  layoutTemplate: text().default(''),
  /** CSS styles of single items, by their keys. */
  mediaStyles: textMap().default({}),
})

export type MediaGroupData = ReturnType<typeof MediaGroupData.of>
