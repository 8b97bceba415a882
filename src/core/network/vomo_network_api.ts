import type { AppResponse } from '#common/records/account/app_response.ts'
import type { AppVersionInfo } from '#common/records/account/app_version_info.ts'
import type { MarketTemplate } from '#common/records/markets/market_template.ts'
import type { MarketTheme, ThemeType } from '#common/records/markets/market_theme.ts'

/** What somebody hands in. */
export interface Contribution {
  readonly name: string
  readonly author: string
  readonly content: string
}

/** How the account server has answered: 200 is well, and otherwise it says why not. */
export type AccountAnswer = Pick<AppResponse, 'code' | 'msg'>

/** What the maker's servers do. A response tells how it went: 200 is well. No response is an error with a reason. */
export interface VomoNetwork {
  /** Null when nothing was announced, or no server is set. */
  fetchAppVersion(): Promise<AppVersionInfo | null>
  updateAppVersion(version: AppVersionInfo): Promise<AppResponse>

  /** These two sign the person in when all is well. The token stays with the core. */
  loginV2(email: string, password: string): Promise<AccountAnswer>
  register(email: string, password: string): Promise<AccountAnswer>
  /** Makes sure that whoever is signed in still is. */
  getCurUserInfo(): Promise<void>
  /** The server sends a code to that address, by which the password can be set anew. */
  getVerifyCode(email: string): Promise<AccountAnswer>
  resetPwd(email: string, code: string, password: string): Promise<AccountAnswer>
  /** Deletes the account on the server, and signs out here. To sign out alone asks no server. */
  logout(): Promise<AccountAnswer>

  /** Whether the person may approve what others hand in. The server has the last word. */
  canReview(): boolean
  getThemeList(type: ThemeType, page: number): Promise<readonly MarketTheme[]>
  /** Takes the theme as a link. */
  postTheme(theme: Contribution): Promise<AppResponse>
  updateThemeReviewStatus(uid: string, pass: boolean): Promise<AppResponse>
  getTemplateList(which: 'approved' | 'waiting'): Promise<readonly MarketTemplate[]>
  /** Takes the template's body. */
  postTemplate(template: Contribution): Promise<AppResponse>
  updateTemplateReviewStatus(uid: string, pass: boolean): Promise<AppResponse>
}
