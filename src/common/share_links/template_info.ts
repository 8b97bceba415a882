import { text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A template for entries, in the form in which users share it by a link. */
export const TemplateInfo = record('TemplateInfo', {
  name: text(),
  /** Text of the template: delta operations as JSON, like an entry's body. */
  content: text(),
})

export type TemplateInfo = ReturnType<typeof TemplateInfo.of>
