import { core } from '#app/bridge/core.ts'
import { whenHomeIsOnTop } from '#app/layers/when_home_is_on_top.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { DiaryConfigMapper } from '#common/records/preferences/get_language_and_due_annual_report.ts'
import { Period } from '#common/records/statistics/period.ts'
import { S } from '#common/texts/s.ts'

/**
 * At the end of a year, offers once to show a picture of that year that the user can share. It isn't offered for a year without
 * entries.
 */
export async function offerAnnualReport(container: ProviderContainer): Promise<void> {
  const year = DiaryConfigMapper.getAnnualReportYear()
  if (
    year === null ||
    !DiaryConfigMapper.shouldShowAnnualReportDialog(container.read(diaryConfigStateProvider))
  )
    return
  const { diaryPieceDao } = core
  const [{ basic }, ownCount] = await Promise.all([
    diaryPieceDao.getPeriodStatistics(Period.first({ year }), Period.last({ year })),
    // The sample entries of a new diary are from this year too. They alone are no reason to offer a picture of the year.
    diaryPieceDao.getUserDiariesCountForOnboarding(),
  ])
  if (basic.diaryCount === 0 || ownCount === 0) return
  await whenHomeIsOnTop(async () => {
    const wantsIt = await NavigationHelper.showWarn({
      title: S.annualReportReadyTitle,
      content: S.annualReportReadyContent(year),
      confirm: S.view,
      cancel: S.annualReportLater,
    })
    container.notifier(diaryConfigStateProvider).markAnnualReportDialogShown(year)
    if (wantsIt) void NavigationHelper.goShareYearCalendar()
  })
}
