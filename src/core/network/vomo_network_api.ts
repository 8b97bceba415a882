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

/** What the maker's servers do. A response tells how it went: 200 is well. No response is an error with a reason. */
export interface VomoNetwork {
  /** Null when nothing was announced, or no server is set. */
  fetchAppVersion(): Promise<AppVersionInfo | null>
  updateAppVersion(version: AppVersionInfo): Promise<AppResponse>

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
