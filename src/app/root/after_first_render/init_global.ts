import { linkThatOpenedApp } from '#app/bridge/link_that_opened_app.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { repairVideoThumbnails } from '#app/device/repair_video_thumbnails.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { refreshUserInfo } from '#app/state/account/warn_if_signed_out.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { recoverUnsavedEntries } from '#app/state/editing/recover_unsaved_entries.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { offerAnnualReport } from './offer_annual_report.ts'
import { offerInterruptedRecording } from './offer_interrupted_recording.ts'
import { openDeepLink } from './open_deep_link.ts'
import { openSharedContent } from './open_shared_content.ts'
import { reportMediaLostOnPageClose } from './report_media_lost_on_page_close.ts'
import { startOnboarding } from './start_onboarding.ts'

const defaultYearCount = 5

/**
 * Loads the entries, and then everything that can wait. Runs after the first render, because the home page doesn't wait for the
 * database. If there is no database yet, the first request to the core creates it, in the user's language.
 */
export async function initGlobal(container: ProviderContainer): Promise<void> {
  // The cards of entries show tag names. If the tags were loaded later, the cards would change their height.
  void retryCallInBackground(() => container.notifier(tagListProvider).refresh())
  await container.notifier(homeDiaryListProvider).refresh()
  void container.notifier(firstDiaryDayProvider).refresh()
  void container.notifier(heatMapInfoProvider).refresh()

  const config = container.notifier(diaryConfigStateProvider)
  const { fiveYearStartYear, fiveYearEndYear } = container.read(diaryConfigStateProvider)
  const lastYear = fiveYearEndYear || CalendarDay.year(TimeHelper.getUtcDate())
  if (fiveYearEndYear === 0) config.change('fiveYearEndYear', lastYear)
  if (fiveYearStartYear === 0) config.change('fiveYearStartYear', lastYear - defaultYearCount + 1)
  // These calls aren't awaited: each may take a while, and nothing below depends on them.
  void refreshUserInfo()
  void recoverUnsavedEntries(container.notifier(diaryEditInfoProvider).onRecovered)
  void reportMediaLostOnPageClose()
  await startOnboarding(container)
  if (!(await openSharedContent(container))) await openDeepLink(container, linkThatOpenedApp.query)
  await offerInterruptedRecording(container)
  await repairVideoThumbnails()
  await offerAnnualReport(container)
}
