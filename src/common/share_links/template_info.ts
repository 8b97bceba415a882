import { text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** A template as users share it. */
export const TemplateInfo = record('TemplateInfo', {
  name: text(),
  /** Text of the template: delta operations as JSON, like an entry's body. */
  content: text(),
})

export type TemplateInfo = ReturnType<typeof TemplateInfo.of>
