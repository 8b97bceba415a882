import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** The user's account at Aliyun Drive. */
export const AliSyncConfig = record('AliSyncConfig', {
  nickname: text().default(''),
  avatar: text().default(''),
  accessToken: secret().default(''),
  refreshToken: secret().default(''),
  /** When the access token expires. */
  expiresIn: integer<Instant>().default(0 as Instant),
  driverId: text().default(''),
  /** File ids of the folders for data and media. */
  rootDirId: text().default(''),
  mediaDirId: text().default(''),
})

export type AliSyncConfig = ReturnType<typeof AliSyncConfig.of>
