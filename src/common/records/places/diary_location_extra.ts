import { integer, real, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

const fields = record('DiaryLocationExtra', {
  /** "manual" for a typed place, "auto" for the device's own, and whatever else found it. */
  source: text().default(''),
  latitude: real().omittable(),
  longitude: real().omittable(),
  accuracyM: real().omittable(),
  name: text().default(''),
  formattedAddress: text().default(''),
  updatedAt: integer<Millis>().omittable(),
})

export type DiaryLocationExtra = ReturnType<typeof fields.of>

const nowhere = fields.of({})

/** Where an entry was written or a picture taken. */
export const DiaryLocationExtra = {
  ...fields,

  fromDbJson(text: string | null): DiaryLocationExtra {
    try {
      return fields.fromJson(tryParseJson(text ?? ''))
    } catch {
      return nowhere
    }
  },

  toDbJson: (location: DiaryLocationExtra): string =>
    DiaryLocationExtra.isEmpty(location) ? '' : fields.toJsonText(location),

  /** A place that somebody has named, wherever it lies. */
  typed: (name: string, updatedAt: Millis): DiaryLocationExtra =>
    fields.of({ source: 'manual', name, formattedAddress: name, updatedAt }),

  isEmpty: (location: DiaryLocationExtra): boolean =>
    Object.values(location).every((value) => value === '' || value === null),

  /** What to show for the place: its name or else its address, unless these are bare coordinates. */
  readableName({ name, formattedAddress }: DiaryLocationExtra): string {
    const isReadable = (text: string) => text !== '' && !DiaryLocationExtra.looksLikeCoordinateText(text)
    return [name, formattedAddress].map(cleanLocationText).find(isReadable) ?? ''
  },

  looksLikeCoordinateText: (text: string): boolean => /^-?\d+(\.\d+)?,\s*-?\d+(\.\d+)?$/.test(text.trim()),
}

const cleanLocationText = (text: string) => text.trim().replace(/\s+/g, ' ')
