/*
 * Translates the chosen mode, the selected day and two preferences into a description of the
 * outlines to load. It watches its three sources, so a change in one of them produces a new
 * description. It loads nothing itself.
 */
import { provider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { timelinePageSize, type WantedOutlines } from '#common/records/entries/wanted_outlines.ts'
import { HomeDiaryTypeExt } from '#common/records/home/home_diary_type.ts'
import { homePageStateProvider } from './home_page_state.ts'

/** Which entries the home page has to list now; nothing for a mode that this version doesn't know. */
export const homeWantedProvider = provider<WantedOutlines | null>('homeWantedProvider', (ref) => {
  const { homeDiaryType: mode, allDiaryOrder } = ref.watch(homePageStateProvider)
  const day = ref.watch(calendarDateProvider)
  const { showCurrentYearInThisDayThatYear } = ref.watch(diaryConfigStateProvider)
  // Comes before the switch because a tag needs its id, and the switch has no case for it: a tag
  // that got that far would end as null.
  if (HomeDiaryTypeExt.isTag(mode)) return { of: 'tag', id: mode.id }
  switch (mode.type) {
    case 1:
      return { of: 'day', day }
    // A null in behind starts at the beginning of the timeline, and count limits the result to one
    // page.
    case 2:
      return {
        of: 'timeline',
        toPast: allDiaryOrder === 'byTimeToPast',
        behind: null,
        count: timelinePageSize,
      }
    case 3:
      return { of: 'this day', withThisYear: showCurrentYearInThisDayThatYear }
    case 4:
      return { of: 'capsules' }
    case 5:
      return { of: 'commented' }
    case 6:
      return { of: 'starred' }
    case 7:
      return { of: 'untagged' }
    case 8:
      return { of: 'month and day', day }
    default:
      return null
  }
})
