import { adoptMoved } from '#app/bridge/lead_over.ts'
import { startup } from '#app/bridge/startup.ts'
import { whenAnswered } from '#app/bridge/until_answered.ts'
import { repairFilmStills } from '#app/device/film_stills.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { refreshUserInfo } from '#app/state/account/refresh_user_info.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { saveKeptWriting } from '#app/state/editing/save_kept_writing.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { beginFirstMinutes } from './first_minutes.ts'
import { followLink } from './follow_link.ts'
import { offerAnnualReport } from './offer_annual_report.ts'
import { offerLeftRecording } from './offer_left_recording.ts'
import { takeShared } from './take_shared.ts'
import { tellOfLostChoice } from './tell_of_lost_choice.ts'

const yearsTogether = 5

/**
 * What begins once the first page is drawn, which waits for no database. A new diary is created here, in the person's
 * language. The entries come before all that can wait.
 */
export async function initGlobal(container: ProviderContainer): Promise<void> {
  // The cards name them, and would grow if these came later.
  void whenAnswered(() => container.notifier(tagListProvider).refresh())
  await container.notifier(homeDiaryListProvider).refresh()
  void container.notifier(firstDiaryDayProvider).refresh()
  void container.notifier(heatMapInfoProvider).refresh()

  const config = container.notifier(diaryConfigStateProvider)
  const { fiveYearStartYear, fiveYearEndYear } = container.read(diaryConfigStateProvider)
  const lastYear = fiveYearEndYear || DayMs.year(TimeHelper.getUtcDate())
  if (fiveYearEndYear === 0) config.change('fiveYearEndYear', lastYear)
  if (fiveYearStartYear === 0) config.change('fiveYearStartYear', lastYear - yearsTogether + 1)
  // Each of these may take a while, and what follows needs none of them.
  void refreshUserInfo()
  void adoptMoved().finally(() => saveKeptWriting(container.notifier(diaryEditInfoProvider).hearOfKept))
  void tellOfLostChoice()
  await beginFirstMinutes(container)
  if (!(await takeShared(container))) await followLink(container, startup.link)
  await offerLeftRecording(container)
  await repairFilmStills()
  await offerAnnualReport(container)
}
