import { secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** The user's account on a WebDAV server. */
export const WebDAVInfo = record('WebDAVInfo', {
  url: text().default(''),
  user: text().default(''),
  password: secret().default(''),
})

export type WebDAVInfo = ReturnType<typeof WebDAVInfo.of>
