import { listOf, oneOf, text, textMap } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { mediaTypes } from './media_type.ts'

/** Media that stand together within an entry's body. The embed holds this as a text of JSON. */
export const MediaGroupData = record('MediaGroupData', {
  /** The names in the media's extra information, in the order in which they are shown. */
  mediaKeys: listOf(text().kind),
  mediaType: oneOf(mediaTypes),
  /** The id of an arrangement, or the empty text. */
  layoutTemplate: text().default(''),
  /** How single ones of them sit in their boxes, by their keys. */
  mediaStyles: textMap().default({}),
})

export type MediaGroupData = ReturnType<typeof MediaGroupData.of>
