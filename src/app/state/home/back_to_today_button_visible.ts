/*
 * Combines the home page's mode, the selected day and the settings into one boolean. Outside the
 * default mode `fixNowButton` alone decides; in the default mode `showNowButton` must be on and
 * the day must differ from today.
 */
import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { homePageStateProvider } from './chosen_home_list.ts'

/**
 * Whether there is a button that leads back to today's entries. It appears when the user looks at another day or another list.
 */
export const homeNowVisibleProvider = provider<boolean>(
  'homeNowVisibleProvider',
  (ref) => {
    const { showNowButton, fixNowButton, defaultHomePageType } = ref.watch(diaryConfigStateProvider)
    const { homeDiaryType: mode } = ref.watch(homePageStateProvider)
    const day = ref.watch(calendarDateProvider)
    const today = ref.watch(todayProvider)
    if (!isDeepEqual(mode, HomeDiaryType.valueOf(defaultHomePageType))) return fixNowButton
    if (!showNowButton) return false
    // The five-year calendar ignores the year: on 5 March 2024, a selected 5 March 2021 counts as
    // today there, but not in other modes.
    return mode.type === HomeEntryList.calendarFive ? !TimeHelper.isSameMD(day, today) : day !== today
  },
  { autoDispose: true },
)
