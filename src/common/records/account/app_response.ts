import { integer, json, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** What the maker's server wraps every answer in. */
export const AppResponse = record('AppResponse', {
  msg: text().default(''),
  /** 200 when it went well. */
  code: integer().default(200),
  data: json().nullable(),
})

export type AppResponse = ReturnType<typeof AppResponse.of>
