import { md5Of } from '#common/ids/md5.ts'
import { boolean, integer, listOf, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

const fields = record('DividerTemplateModel', {
  id: text(),
  /** Goes into an entry as it is. */
  content: text(),
  isBuiltin: boolean(),
  position: integer(),
  createTime: integer<Millis>(),
  deleted: boolean().default(false),
})

export type DividerTemplateModel = ReturnType<typeof fields.of>

const list = listOf(fields).kind

/** A text that parts an entry. */
export const DividerTemplateModel = {
  ...fields,

  /** The same text is always the same divider. */
  idOf: (content: string): string => `divider_${md5Of(content)}`,

  /** A divider that can't be read costs itself and no other. */
  listFromString(text: string): readonly DividerTemplateModel[] {
    const json = tryParseJson(text)
    return Array.isArray(json) ? list.fromJson(json, []) : []
  },

  listToString: list.toJsonText,
}
