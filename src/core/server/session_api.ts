import type { SettingValue } from '../../common/settings/setting_value.ts'

export interface SessionApi {
  /** The page's first call on every connection: it tells its time zone and gets what it must know before it draws. */
  start(page: { readonly timeZone: string }): SessionStart
}

export interface SessionStart {
  readonly settings: Readonly<Record<string, SettingValue>>
  /** How far the diary's clock runs ahead of the machine's. */
  readonly clockOffset: number
  /** Changes with every build, so that a page of an older build can renew itself. */
  readonly build: string
}
