/*
 * Turns the chosen mode, the selected day and two preferences into a plain query, and does so
 * again when one of the watched providers changes. isHomeListCurrentProvider compares the result
 * by content with the query of the loaded list. The order of the timeline is part of the query
 * because it is loaded in pages; the other orders are applied later, when the loaded entries are
 * sorted.
 */
import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { type EntryListQuery, timelinePageSize } from '#common/records/entry_lists/entry_list_query.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { homePageStateProvider } from './chosen_home_list.ts'

/** Describes the entries that the home page must list now. Null for a mode that this app version doesn't know. */
export const homeQueryProvider = provider<EntryListQuery | null>('homeQueryProvider', (ref) => {
  const { homeDiaryType: mode, allDiaryOrder } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  const { showCurrentYearInThisDayThatYear } = ref.watch(diaryConfigStateProvider)
  if (HomeDiaryType.isTag(mode)) return { of: 'tag', id: mode.id }
  switch (mode.type) {
    case HomeEntryList.calendar:
      return { of: 'day', day }
    case HomeEntryList.all:
      return {
        of: 'timeline',
        newestFirst: allDiaryOrder === 'byTimeToPast',
        after: null,
        count: timelinePageSize,
      }
    case HomeEntryList.thisDayThatYear:
      return { of: 'this day', withThisYear: showCurrentYearInThisDayThatYear }
    case HomeEntryList.capsules:
      return { of: 'capsules' }
    case HomeEntryList.commented:
      return { of: 'commented' }
    case HomeEntryList.starred:
      return { of: 'starred' }
    case HomeEntryList.untagged:
      return { of: 'untagged' }
    case HomeEntryList.calendarFive:
      return { of: 'month and day', day }
    case HomeEntryList.tag:
      return null
    default:
      // Fails to compile if a member of the enum has no case above. A stored mode with an unknown
      // number still gets here at run time and yields null.
      mode.type satisfies never
      return null
  }
})
