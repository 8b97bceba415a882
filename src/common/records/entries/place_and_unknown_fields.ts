import { nested, transient } from '#common/records/field.ts'
import {
  isJsonObject,
  type JsonMembers,
  joinJsonMembers,
  splitJsonMembers,
  tryParseJson,
} from '#common/records/json_members.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { record } from '#common/records/record.ts'

const fields = record('DiaryExtra', {
  location: nested(DiaryLocationExtra).omittable(),
  /** Fields of an entry that a newer app version has written. They are stored again without changes. */
  unknownFields: transient<JsonMembers>([]),
})

export type DiaryExtra = ReturnType<typeof fields.of>

/** Additional data of an entry, for which the database table has no column. */
export const DiaryExtra = {
  ...fields,

  fromDbJson(text: string): DiaryExtra {
    const json = tryParseJson(text)
    if (!isJsonObject(json)) return fields.of({})
    return {
      // If one value of the entry's place is invalid, the other values are still read.
      location: isJsonObject(json.location) ? DiaryLocationExtra.fromJson(json.location, []) : null,
      unknownFields: splitJsonMembers(text).filter(([key]) => key !== 'location'),
    }
  },

  toDbJson({ location, unknownFields }: DiaryExtra): string {
    const known: JsonMembers = location ? [['location', DiaryLocationExtra.toJsonText(location)]] : []
    const members = [...unknownFields.filter(([key]) => key !== 'location'), ...known]
    return members.length === 0 ? '' : joinJsonMembers(members)
  },
}
