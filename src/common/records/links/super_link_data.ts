import { integer, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A link that an entry's text shows as a card. The embed contains this record as JSON text. */
export const SuperLinkData = record('SuperLinkData', {
  /** The link as the user has entered it. */
  url: text(),
  type: oneOf(['web', 'music', 'book']).default('web'),
  title: text().nullable(),
  /** The artist of a song, the author of a book, or the description of a web page. */
  description: text().nullable(),
  faviconUrl: text().nullable(),
  coverUrl: text().nullable(),
  album: text().nullable(),
  /** Duration of a song in whole seconds. */
  duration: integer().nullable(),
  lyrics: text().nullable(),
  /** Colour of the card as 0xAARRGGBB, taken from the cover. */
  primaryColor: integer().nullable(),
  rating: text().nullable(),
  platformName: text().nullable(),
})

export type SuperLinkData = ReturnType<typeof SuperLinkData.of>
