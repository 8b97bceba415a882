import { transient } from '#common/records/field.ts'
import {
  isJsonObject,
  type JsonMembers,
  joinJsonMembers,
  splitJsonMembers,
  tryParseJson,
} from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'

const fields = record('CommentExtra', {
  /** Fields of a comment that a newer app version has written. They are stored again without changes. */
  unknownFields: transient<JsonMembers>([]),
})

export type CommentExtra = ReturnType<typeof fields.of>

/** Additional data of a comment, for which the database table has no column. This app version doesn't use any of it. */
export const CommentExtra = {
  ...fields,

  fromDbJson: (text: string): CommentExtra => ({
    unknownFields: isJsonObject(tryParseJson(text)) ? splitJsonMembers(text) : [],
  }),

  toDbJson: ({ unknownFields }: CommentExtra): string =>
    unknownFields.length === 0 ? '' : joinJsonMembers(unknownFields),
}
