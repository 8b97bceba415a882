import { integer, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** The newest release that the app's maker has announced. */
export const AppVersionInfo = record('AppVersionInfo', {
  /** Build number, or 0 if it is unknown. */
  version: integer().default(0),
  versionName: text().default(''),
  /** What is new in the release. */
  detail: text().default(''),
})

export type AppVersionInfo = ReturnType<typeof AppVersionInfo.of>
