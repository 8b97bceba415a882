/*
 * Adds up entries and images from the outlines that the core returns for this day, without the
 * present year. One provider holds these totals; the other passes them on or gives null, depending
 * on the setting and on what the home page lists.
 */
import { core } from '#app/bridge/core.ts'
import { asyncNotifierProvider, provider } from '#app/providers/provider.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { CoreAnswer } from '#app/state/core_answer.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import type { ThatDayInfo } from '#common/records/entries/that_day_info.ts'
import { HomeDiaryTypeExt } from '#common/records/home/home_diary_type.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'

/** What was written on this day in earlier years, in numbers. */
class ThisDayThatYear extends CoreAnswer<ThatDayInfo> {
  constructor() {
    super([diaryPiece], async () => {
      const diaries = await core.diaryPieceDao.getOutlines({ of: 'this day', withThisYear: false })
      const imgCount = diaries.reduce((sum, { imageCount }) => sum + imageCount, 0)
      return { imgCount, diaryCount: diaries.length }
    })
  }

  override build(): Promise<ThatDayInfo> {
    // The query names no date, so a new day changes its result without any change in the table.
    // Watching the day makes this build run again then.
    this.ref.watch(todayProvider)
    return super.build()
  }
}

export const thisDayThatYearProvider = asyncNotifierProvider(
  'thisDayThatYearProvider',
  () => new ThisDayThatYear(),
)

/** The same where the home page is to remind of it; else null. */
export const thatDayReminderProvider = provider<ThatDayInfo | null>('thatDayReminderProvider', (ref) => {
  const { value } = ref.watch(thisDayThatYearProvider)
  const { homeDiaryType: mode } = ref.watch(homePageStateProvider)
  const isWanted = ref.watch(diaryConfigStateProvider).showThatDay
  const isAmongOtherYears = HomeDiaryTypeExt.isThisDayThatYear(mode) || HomeDiaryTypeExt.isCalendarFive(mode)
  // The whole chain is the condition, so totals that aren't loaded yet also give null.
  return value && value.diaryCount + value.imgCount > 0 && isWanted && !isAmongOtherYears ? value : null
})
