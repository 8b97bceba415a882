import { integer, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A link that an entry's text shows as a card. The text contains this record as JSON. */
export const SuperLinkData = record('SuperLinkData', {
  /** Web address of the link, as the user has entered it. */
  url: text(),
  type: oneOf(['web', 'music', 'book']).default('web'),
  title: text().nullable(),
  /** Artist of a song, author of a book, or description of a web page. */
  description: text().nullable(),
  faviconUrl: text().nullable(),
  coverUrl: text().nullable(),
  album: text().nullable(),
  /** Duration of a song in whole seconds. */
  duration: integer().nullable(),
  lyrics: text().nullable(),
  /** Colour of the link card as 0xAARRGGBB, taken from the cover image. */
  primaryColor: integer().nullable(),
  rating: text().nullable(),
  platformName: text().nullable(),
})

export type SuperLinkData = ReturnType<typeof SuperLinkData.of>
