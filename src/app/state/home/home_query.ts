import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { type OutlineQuery, timelinePageSize } from '#common/records/entry_lists/outline_query.ts'
import { HomeDiaryType, HomeEntryFilter } from '#common/records/home/home_diary_type.ts'
import { homePageStateProvider } from './home_list_mode.ts'

/** Describes the entries that the home page must list now. Null for a mode that this app version doesn't know. */
export const homeQueryProvider = provider<OutlineQuery | null>('homeQueryProvider', (ref) => {
  const { homeDiaryType: mode, allDiaryOrder } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  const { showCurrentYearInThisDayThatYear } = ref.watch(diaryConfigStateProvider)
  if (HomeDiaryType.isTag(mode)) return { of: 'tag', id: mode.id }
  switch (mode.type) {
    case HomeEntryFilter.calendar:
      return { of: 'day', day }
    case HomeEntryFilter.all:
      return {
        of: 'timeline',
        newestFirst: allDiaryOrder === 'byTimeToPast',
        after: null,
        count: timelinePageSize,
      }
    case HomeEntryFilter.thisDayThatYear:
      return { of: 'this day', withThisYear: showCurrentYearInThisDayThatYear }
    case HomeEntryFilter.capsules:
      return { of: 'capsules' }
    case HomeEntryFilter.commented:
      return { of: 'commented' }
    case HomeEntryFilter.starred:
      return { of: 'starred' }
    case HomeEntryFilter.untagged:
      return { of: 'untagged' }
    case HomeEntryFilter.calendarFive:
      return { of: 'month and day', day }
    case HomeEntryFilter.tag:
      return null
    default:
      mode.type satisfies never
      return null
  }
})
