import { type Language, languageFromCode } from '#common/texts/language.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { DiaryConfig } from './general_preferences.ts'

export const DiaryConfigMapper = {
  applyLocale: ({ locale }: DiaryConfig): Language => languageFromCode(locale),

  /**
   * Returns the year whose annual report is offered now, or null. A report is offered from 20 December until the end of
   * January.
   */
  getAnnualReportYear(): number | null {
    const today = new Date(TimeHelper.getUtcDate())
    const year = today.getUTCFullYear()
    if (today.getUTCMonth() === 0) return year - 1
    return today.getUTCMonth() === 11 && today.getUTCDate() >= 20 ? year : null
  },

  shouldShowAnnualReportDialog({ annualReportShownYear }: DiaryConfig): boolean {
    const year = DiaryConfigMapper.getAnnualReportYear()
    return year !== null && year !== annualReportShownYear
  },
}
