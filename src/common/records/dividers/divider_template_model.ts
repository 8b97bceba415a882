import { md5Of } from '#common/ids/md5.ts'
import { boolean, integer, listOf, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

const fields = record('DividerTemplateModel', {
  id: text(),
  /** Text of the divider, which is inserted into an entry. */
  content: text(),
  isBuiltin: boolean(),
  position: integer(),
  createTime: integer<Instant>(),
  deleted: boolean().default(false),
})

export type DividerTemplateModel = ReturnType<typeof fields.of>

const list = listOf(fields).codec

/** A divider: a text that separates parts of an entry. */
export const DividerTemplateModel = {
  ...fields,

  /** Returns the id of a divider. Dividers with the same text have the same id. */
  idOf: (content: string): string => `divider_${md5Of(content)}`,

  /** Reads a stored list of dividers. Dividers that can't be read are skipped. */
  listFromString(text: string): readonly DividerTemplateModel[] {
    const json = tryParseJson(text)
    return Array.isArray(json) ? list.fromJson(json, []) : []
  },

  listToString: list.toJsonText,
}
