import { provider } from '#app/providers/provider.ts'
import { thisDayThatYearProvider } from '#app/state/entries/entry_count_on_this_day.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import type { ThatDayInfo } from '#common/records/entries/on_this_day_totals.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'

/**
 * Number of entries and photos on this day in earlier years, if the home page must show that above its list. Otherwise null.
 */
export const thatDayReminderProvider = provider<ThatDayInfo | null>('thatDayReminderProvider', (ref) => {
  const { value } = ref.watch(thisDayThatYearProvider)
  // Uses the mode of the visible list, not the newly chosen one. Otherwise the visible list would jump while the next one is
  // loading.
  const { mode } = ref.watch(homeDiaryListProvider)
  const isWanted = ref.watch(diaryConfigStateProvider).showThatDay
  const isAmongOtherYears = HomeDiaryType.isThisDayThatYear(mode) || HomeDiaryType.isCalendarFive(mode)
  return value && value.diaryCount + value.imgCount > 0 && isWanted && !isAmongOtherYears ? value : null
})
