import { integer, real, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

const fields = record('DiaryLocationExtra', {
  /**
   * Where the data of the place comes from: "manual" if the user typed it, "auto" for the position of the device, or the name
   * of another source.
   */
  source: text().default(''),
  latitude: real().omittable(),
  longitude: real().omittable(),
  accuracyM: real().omittable(),
  name: text().default(''),
  formattedAddress: text().default(''),
  updatedAt: integer<Instant>().omittable(),
})

export type DiaryLocationExtra = ReturnType<typeof fields.of>

const emptyLocation = fields.of({})

/** The place where an entry was written or a photo was taken. */
export const DiaryLocationExtra = {
  ...fields,

  fromDbJson(text: string | null): DiaryLocationExtra {
    try {
      return fields.fromJson(tryParseJson(text ?? ''))
    } catch {
      return emptyLocation
    }
  },

  toDbJson: (location: DiaryLocationExtra): string =>
    DiaryLocationExtra.isEmpty(location) ? '' : fields.toJsonText(location),

  /** Returns the record for a place that the user has typed. It has no coordinates. */
  typed: (name: string, updatedAt: Instant): DiaryLocationExtra =>
    fields.of({ source: 'manual', name, formattedAddress: name, updatedAt }),

  isEmpty: (location: DiaryLocationExtra): boolean =>
    Object.values(location).every((value) => value === '' || value === null),

  /**
   * Returns the name of a place, or its address if it has no name. A text that only consists of coordinates counts as missing.
   */
  readableName({ name, formattedAddress }: DiaryLocationExtra): string {
    const isReadable = (text: string) => text !== '' && !DiaryLocationExtra.looksLikeCoordinateText(text)
    return [name, formattedAddress].map(cleanLocationText).find(isReadable) ?? ''
  },

  looksLikeCoordinateText: (text: string): boolean => /^-?\d+(\.\d+)?,\s*-?\d+(\.\d+)?$/.test(text.trim()),
}

const cleanLocationText = (text: string) => text.trim().replace(/\s+/g, ' ')
