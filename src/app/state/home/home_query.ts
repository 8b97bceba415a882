import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { type OutlineQuery, timelinePageSize } from '#common/records/entries/outline_query.ts'
import { HomeDiaryType, HomeMode } from '#common/records/home/home_diary_type.ts'
import { homePageStateProvider } from './home_list_mode.ts'

/** Describes the entries that the home page must list now. Null for a mode that this app version doesn't know. */
export const homeQueryProvider = provider<OutlineQuery | null>('homeQueryProvider', (ref) => {
  const { homeDiaryType: mode, allDiaryOrder } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  const { showCurrentYearInThisDayThatYear } = ref.watch(diaryConfigStateProvider)
  if (HomeDiaryType.isTag(mode)) return { of: 'tag', id: mode.id }
  switch (mode.type) {
    case HomeMode.calendar:
      return { of: 'day', day }
    case HomeMode.all:
      return {
        of: 'timeline',
        newestFirst: allDiaryOrder === 'byTimeToPast',
        after: null,
        count: timelinePageSize,
      }
    case HomeMode.thisDayThatYear:
      return { of: 'this day', withThisYear: showCurrentYearInThisDayThatYear }
    case HomeMode.capsules:
      return { of: 'capsules' }
    case HomeMode.commented:
      return { of: 'commented' }
    case HomeMode.starred:
      return { of: 'starred' }
    case HomeMode.untagged:
      return { of: 'untagged' }
    case HomeMode.calendarFive:
      return { of: 'month and day', day }
    case HomeMode.tag:
      return null
    default:
      mode.type satisfies never
      return null
  }
})
