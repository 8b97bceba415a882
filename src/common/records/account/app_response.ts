import { integer, json, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** The form that every response from the publisher's server has. */
export const AppResponse = record('AppResponse', {
  msg: text().default(''),
  /** Status code of the response: 200 for success. */
  code: integer().default(200),
  data: json().nullable(),
})

export type AppResponse = ReturnType<typeof AppResponse.of>
