import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { deletedDiariesProvider, withoutDeleted } from '#app/state/entries/entries_being_deleted.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import {
  type DayWithEntries,
  groupEntriesByDay,
  sameDateInYears,
} from '#common/records/entry_lists/group_entries_by_day.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'
import { homeDiaryListViewModelProvider } from './sorted_home_list.ts'

/** The entries of the home page's list, grouped by day, while it shows today's date in other years. */
export const thatYearThisDayDiariesViewModelProvider = provider<readonly DayWithEntries[]>(
  'thatYearThisDayDiariesViewModelProvider',
  (ref) => {
    const { thisDayThatYearOrder } = ref.watch(homePageStateProvider)
    const diaries = withoutDeleted(
      ref.watch(homeDiaryListProvider).diaries,
      ref.watch(deletedDiariesProvider),
    )
    return groupEntriesByDay(diaries, thisDayThatYearOrder === 'byTimeToPast')
  },
  { autoDispose: true },
)

/** The selected day of the calendar in each of the years that the user has chosen. */
export const fiveYearDiaryViewModelProvider = provider<readonly DayWithEntries[]>(
  'fiveYearDiaryViewModelProvider',
  (ref) => {
    const { fiveYearStartYear, fiveYearEndYear, showTimeLineDesc } = ref.watch(diaryConfigStateProvider)
    const thisYear = CalendarDay.year(ref.watch(todayProvider))
    const years = { first: fiveYearStartYear || thisYear, last: Math.max(thisYear, fiveYearEndYear) }
    const { query } = ref.watch(homeDiaryListProvider)
    const chosen = ref.watch(calendarDateProvider)
    // Until the entries of the newly selected day are loaded, the previous entries stay under their own day.
    const day = query?.of === 'month and day' ? query.day : chosen
    return sameDateInYears(day, years, ref.watch(homeDiaryListViewModelProvider), showTimeLineDesc)
  },
  { autoDispose: true },
)
