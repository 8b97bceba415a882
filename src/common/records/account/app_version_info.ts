import { integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** The newest release that the maker has announced. */
export const AppVersionInfo = record('AppVersionInfo', {
  /** Its build number; 0 until it is known. */
  version: integer().default(0),
  versionName: text().default(''),
  /** What is new in it. */
  detail: text().default(''),
})

export type AppVersionInfo = ReturnType<typeof AppVersionInfo.of>
