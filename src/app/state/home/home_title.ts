import { watchLanguage } from '#app/layers/language.ts'
import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { deletedDiariesProvider, withoutGone } from '#app/state/entries/deleted_diaries.ts'
import { drawerTagListProvider } from '#app/state/tags/drawer_tag_list.ts'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'
import { homeDiaryListViewModelProvider } from './home_diary_list_view_model.ts'
import { homePageStateProvider } from './home_page_state.ts'
import { homeQueryProvider } from './home_query.ts'

/** Whether the entries that are shown are those that the page is to list. A load takes a moment. */
export const isHomeListCurrentProvider = provider<boolean>('isHomeListCurrentProvider', (ref) =>
  isDeepEqual(ref.watch(homeDiaryListProvider).wanted, ref.watch(homeQueryProvider)),
)

/** What the home page lists, in words, and how many entries that are where one can't see it. */
export const homeTitleProvider = provider<string>('homeTitleProvider', (ref) => {
  watchLanguage()
  const { homeDiaryType: mode } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  if (HomeDiaryType.isCalendar(mode)) return dayTitle(day, ref.watch(todayProvider))
  if (HomeDiaryType.isCalendarFive(mode)) return TimeHelper.formatMD(day)
  if (HomeDiaryType.isAll(mode)) return HomeDiaryType.title(mode)
  const tag = ref.watch(drawerTagListProvider).find(({ id }) => id === mode.id)
  const name = HomeDiaryType.isTag(mode) ? `#${tag?.tag ?? ''}` : HomeDiaryType.title(mode)
  // Of starred entries the person may want only some. A tag has as many as it has, also when one day of it shows.
  const diaries = HomeDiaryType.isTag(mode)
    ? withoutGone(ref.watch(homeDiaryListProvider).diaries, ref.watch(deletedDiariesProvider))
    : ref.watch(homeDiaryListViewModelProvider)
  return ref.watch(isHomeListCurrentProvider) ? `${name}(${diaries.length})` : name
})

/** "Oct 24 Sat", and with its year when that is another one. */
export function dayTitle(day: DayMs, today: DayMs): string {
  const isThisYear = TimeHelper.isSameYear(day, today)
  return `${isThisYear ? TimeHelper.formatMD(day) : TimeHelper.formatYMD(day)} ${TimeHelper.formatWeekday(day)}`
}
