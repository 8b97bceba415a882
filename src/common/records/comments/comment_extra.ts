import { unwritten } from '#common/records/field.ts'
import {
  isJsonObject,
  type JsonMembers,
  jsonMembers,
  jsonOfMembers,
  tryParseJson,
} from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'

const fields = record('CommentExtra', {
  /** What a newer version of the diary wrote; it goes back to the database as it came. */
  unknownFields: unwritten<JsonMembers>([]),
})

export type CommentExtra = ReturnType<typeof fields.of>

/** What a comment has beside its columns: nothing yet that this version reads. */
export const CommentExtra = {
  ...fields,

  fromDbJson: (text: string): CommentExtra => ({
    unknownFields: isJsonObject(tryParseJson(text)) ? jsonMembers(text) : [],
  }),

  toDbJson: ({ unknownFields }: CommentExtra): string =>
    unknownFields.length === 0 ? '' : jsonOfMembers(unknownFields),
}
