import type { AppResponse } from '#common/records/account/app_response.ts'
import type { AppVersionInfo } from '#common/records/account/app_version_info.ts'
import type { MarketTemplate } from '#common/records/markets/market_template.ts'
import type { MarketTheme, MarketThemeList } from '#common/records/markets/market_theme.ts'

/** A theme or template that a user submits to the market. */
export interface Contribution {
  readonly name: string
  readonly author: string
  readonly content: string
}

/** Response of the account server. `code` is 200 after a success; otherwise `msg` says what went wrong. */
export type AccountAnswer = Pick<AppResponse, 'code' | 'msg'>

/**
 * Functions of the servers of the app's publisher. The `code` of a response is 200 after a success. If there is no response, an
 * error with a reason is thrown.
 */
export interface VomoNetwork {
  /** Returns the app version that the publisher has announced. Returns null if there is none or no server is set. */
  fetchAppVersion(): Promise<AppVersionInfo | null>
  updateAppVersion(version: AppVersionInfo): Promise<AppResponse>

  /** `loginV2` and `register` sign the user in if they succeed. The access token stays in the core. */
  loginV2(email: string, password: string): Promise<AccountAnswer>
  register(email: string, password: string): Promise<AccountAnswer>
  /** Checks whether the user's session is still valid. */
  getCurUserInfo(): Promise<void>
  /** Makes the server send an email with a code, with which the user can set a new password. */
  getVerifyCode(email: string): Promise<AccountAnswer>
  resetPwd(email: string, code: string, password: string): Promise<AccountAnswer>
  /**
   * Deletes the account on the server and signs out on this device. Signing out without deleting the account needs no server.
   */
  logout(): Promise<AccountAnswer>

  /** Whether the user may review submissions to the market. The server makes the final decision. */
  canReview(): boolean
  getThemeList(type: MarketThemeList, page: number): Promise<readonly MarketTheme[]>
  /** Submits a theme to the market. Its `content` is the theme as a link. */
  postTheme(theme: Contribution): Promise<AppResponse>
  updateThemeReviewStatus(uid: string, pass: boolean): Promise<AppResponse>
  getTemplateList(which: 'approved' | 'waiting'): Promise<readonly MarketTemplate[]>
  /** Submits a template to the market. Its `content` is the body of the template. */
  postTemplate(template: Contribution): Promise<AppResponse>
  updateTemplateReviewStatus(uid: string, pass: boolean): Promise<AppResponse>
}
