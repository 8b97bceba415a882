import { core } from '#app/bridge/core.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { CoreQuery } from '#app/state/core_query.ts'
import type { ThatDayInfo } from '#common/records/entries/on_this_day_totals.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'

/** Number of entries and photos on this day in earlier years. */
class ThisDayThatYear extends CoreQuery<ThatDayInfo> {
  constructor() {
    super([diaryPiece], async () => {
      const diaries = await core.diaryPieceDao.getOutlines({ of: 'this day', withThisYear: false })
      const imgCount = diaries.reduce((sum, { imageCount }) => sum + imageCount, 0)
      return { imgCount, diaryCount: diaries.length }
    })
  }

  override build(): Promise<ThatDayInfo> {
    this.ref.watch(todayProvider)
    return super.build()
  }
}

export const thisDayThatYearProvider = asyncNotifierProvider(
  'thisDayThatYearProvider',
  () => new ThisDayThatYear(),
)
