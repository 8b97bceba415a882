import { watchLanguage } from '#app/layers/language.ts'
import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { deletedDiariesProvider, withoutDeleted } from '#app/state/entries/entries_being_deleted.ts'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'
import { homeQueryProvider } from './home_query.ts'
import { homeDiaryListViewModelProvider } from './sorted_home_list.ts'

/** Whether the home page already shows the list that it should. After a change, loading the new list takes a moment. */
export const isHomeListCurrentProvider = provider<boolean>('isHomeListCurrentProvider', (ref) =>
  isDeepEqual(ref.watch(homeDiaryListProvider).query, ref.watch(homeQueryProvider)),
)

/** Title of the home page. For some lists it contains the number of entries. */
export const homeTitleProvider = provider<string>('homeTitleProvider', (ref) => {
  watchLanguage()
  const { homeDiaryType: mode } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  if (HomeDiaryType.isCalendar(mode)) return dayTitle(day, ref.watch(todayProvider))
  if (HomeDiaryType.isCalendarFive(mode)) return TimeHelper.formatMD(day)
  if (HomeDiaryType.isAll(mode)) return HomeDiaryType.title(mode)
  const tag = ref.watch(drawerTagListProvider).find(({ id }) => id === mode.id)
  const name = HomeDiaryType.isTag(mode) ? `#${tag?.tag ?? ''}` : HomeDiaryType.title(mode)
  // Number in the title: for starred entries, it depends on the filter. For a tag it is the number of all its entries, even if
  // only one day is shown.
  const diaries = HomeDiaryType.isTag(mode)
    ? withoutDeleted(ref.watch(homeDiaryListProvider).diaries, ref.watch(deletedDiariesProvider))
    : ref.watch(homeDiaryListViewModelProvider)
  return ref.watch(isHomeListCurrentProvider) ? `${name}(${diaries.length})` : name
})

/** Returns a title such as "Oct 24 Sat". It contains the year if that isn't the current one. */
export function dayTitle(day: CalendarDay, today: CalendarDay): string {
  const isThisYear = TimeHelper.isSameYear(day, today)
  return `${isThisYear ? TimeHelper.formatMD(day) : TimeHelper.formatYMD(day)} ${TimeHelper.formatWeekday(day)}`
}
