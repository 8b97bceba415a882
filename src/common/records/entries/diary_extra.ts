import { nested, unwritten } from '#common/records/field.ts'
import {
  isJsonObject,
  type JsonMembers,
  jsonMembers,
  jsonOfMembers,
  tryParseJson,
} from '#common/records/json_members.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { record } from '#common/records/record.ts'

const fields = record('DiaryExtra', {
  location: nested(DiaryLocationExtra).omittable(),
  /** What a newer version of the diary wrote; it goes back to the database as it came. */
  unknownFields: unwritten<JsonMembers>([]),
})

export type DiaryExtra = ReturnType<typeof fields.of>

/** What an entry has beside its columns. */
export const DiaryExtra = {
  ...fields,

  fromDbJson(text: string): DiaryExtra {
    const json = tryParseJson(text)
    if (!isJsonObject(json)) return fields.of({})
    return {
      // A place that is wrong in one value keeps the others.
      location: isJsonObject(json.location) ? DiaryLocationExtra.fromJson(json.location, []) : null,
      unknownFields: jsonMembers(text).filter(([key]) => key !== 'location'),
    }
  },

  toDbJson({ location, unknownFields }: DiaryExtra): string {
    const known: JsonMembers = location ? [['location', DiaryLocationExtra.toJsonText(location)]] : []
    const members = [...unknownFields.filter(([key]) => key !== 'location'), ...known]
    return members.length === 0 ? '' : jsonOfMembers(members)
  },
}
