import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** Tokens with which the app accesses Baidu Netdisk. */
export const SarnicBaiduAuth = record('SarnicBaiduAuth', {
  /** Time at which the access token of Baidu Netdisk expires. */
  expiresIn: integer<Instant>(),
  accessToken: secret(),
  refreshToken: secret(),
  sessionSecret: secret(),
  sessionKey: secret(),
  scope: text(),
})

export type SarnicBaiduAuth = ReturnType<typeof SarnicBaiduAuth.of>

/** The user's account at Baidu Netdisk. */
export const SarnicBaiduUserInfo = record('SarnicBaiduUserInfo', {
  baiduName: text(),
  netdiskName: text(),
  avatarUrl: text(),
  vipType: integer(),
  uk: integer(),
})

export type SarnicBaiduUserInfo = ReturnType<typeof SarnicBaiduUserInfo.of>
