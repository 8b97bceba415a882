/*
 * Chooses the share page by the type of the home page's list. The state is read from the container
 * once per call, so the page gets the list as it is at the tap.
 */
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { fiveYearDiaryViewModelProvider } from '#app/state/home/day_through_years.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/sorted_home_list.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'

/** Opens a page that shares the home page's current list of entries as a picture. */
export function shareHomeList(container: ProviderContainer): unknown {
  if (HomeDiaryType.isCalendarFive(container.read(homePageStateProvider).homeDiaryType))
    return NavigationHelper.goShareFiveYearDiary(container.read(fiveYearDiaryViewModelProvider))
  const diaries = container.read(homeDiaryListViewModelProvider)
  // Only the ids are passed on, in the order of the sorted list.
  return NavigationHelper.goShare(diaries.map(({ id }) => id))
}
