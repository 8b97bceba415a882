import { integer, listOf, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** Responses of Baidu Netdisk, with only those fields that the app reads. The field names are the drive's. */

export const Token = record('Token', {
  access_token: secret(),
  refresh_token: secret(),
  /** Seconds until the access token expires. */
  expires_in: integer(),
  session_secret: secret().default(''),
  session_key: secret().default(''),
  scope: text().default(''),
})

export const User = record('User', {
  baidu_name: text().default(''),
  netdisk_name: text().default(''),
  avatar_url: text().default(''),
  vip_type: integer().default(0),
  uk: integer().default(0),
})

const Entry = record('Entry', {
  fs_id: integer(),
  path: text(),
  size: integer().default(0),
  isdir: integer().default(0),
  server_ctime: integer().default(0),
})

export type Entry = ReturnType<typeof Entry.of>

export const Page = record('Page', {
  list: listOf(Entry).default([]),
  has_more: integer().default(0),
  cursor: integer().default(0),
})

export const Details = record('Details', {
  list: listOf(record('Detail', { dlink: text().default('') })).default([]),
})

export const Upload = record('Upload', { uploadid: text().default('') })

export const Nothing = record('Nothing', {})
