import { integer, oneOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

const linkTypes = ['web', 'music', 'book'] as const
export type LinkType = (typeof linkTypes)[number]

/** A link that stands as a card within an entry's body. The embed holds this as a text of JSON. */
export const SuperLinkData = record('SuperLinkData', {
  /** As the person has given it. */
  url: text(),
  type: oneOf(linkTypes).default('web'),
  title: text().nullable(),
  /** Of a song its artist, of a book its author. */
  description: text().nullable(),
  faviconUrl: text().nullable(),
  coverUrl: text().nullable(),
  album: text().nullable(),
  /** Whole seconds. */
  duration: integer().nullable(),
  lyrics: text().nullable(),
  /** The colour of the card as 0xAARRGGBB, taken from the cover. */
  primaryColor: integer().nullable(),
  rating: text().nullable(),
  platformName: text().nullable(),
})

export type SuperLinkData = ReturnType<typeof SuperLinkData.of>
