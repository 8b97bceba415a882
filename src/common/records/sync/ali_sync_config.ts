import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** The user's account at Aliyun Drive, with its tokens and folders. */
export const AliSyncConfig = record('AliSyncConfig', {
  nickname: text().default(''),
  avatar: text().default(''),
  accessToken: secret().default(''),
  refreshToken: secret().default(''),
  /** Time at which the access token expires. */
  expiresIn: integer<Instant>().default(0 as Instant),
  driverId: text().default(''),
  /** File id of the folder for data. */
  rootDirId: text().default(''),
  /** File id of the folder for media. */
  mediaDirId: text().default(''),
})

export type AliSyncConfig = ReturnType<typeof AliSyncConfig.of>
