import { listOf, oneOf, text, textMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { mediaTypes } from './media_type.ts'

/** A group of photos or other media that an entry's text shows together. The text contains this record as JSON. */
export const MediaGroupData = record('MediaGroupData', {
  /** Keys of the media in the group (see `mediaKeyOf`), in the order in which they are shown. */
  mediaKeys: listOf(text().codec),
  mediaType: oneOf(mediaTypes),
  /** Id of the media group's layout (`MediaGroupTemplate`), or an empty string if it has none. */
  layoutTemplate: text().default(''),
  /** CSS styles of single items in the media group, by the keys of the items. */
  mediaStyles: textMap().default({}),
})

export type MediaGroupData = ReturnType<typeof MediaGroupData.of>
