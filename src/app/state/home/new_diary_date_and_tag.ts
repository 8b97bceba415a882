import type { NewDiary } from '#app/navigation/pages.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { homePageStateProvider } from './chosen_home_list.ts'

/** Returns the day and the tag of a new entry that the user starts from the home page. */
export function newDiaryDateAndTag(container: ProviderContainer): NewDiary {
  container.notifier(calendarDateProvider).catchUp()
  const { id: tagId, type, filterCalendar } = container.read(homePageStateProvider).homeDiaryType
  const followsCalendar =
    type === HomeEntryList.calendar || type === HomeEntryList.calendarFive || filterCalendar
  // If the user has chosen to add entries for past days, a new entry gets the day that is selected in the calendar.
  const { isBuLuMode } = container.read(diaryConfigStateProvider)
  const date = followsCalendar && isBuLuMode ? container.read(calendarDateProvider) : undefined
  return { date, tagId }
}
