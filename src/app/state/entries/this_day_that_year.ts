import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import type { ThatDayInfo } from '#common/records/entries/that_day_info.ts'

/** What was written on this day in earlier years, in numbers; nothing before it was counted. */
export class ThisDayThatYear extends Notifier<ThatDayInfo | null> {
  build(): ThatDayInfo | null {
    return null
  }

  async refresh(): Promise<void> {
    const diaries = await core.diaryPieceDao.getThatYearThisDay()
    this.state = {
      date: diaries.at(-1)?.date ?? this.ref.read(calendarDateProvider),
      imgCount: diaries.reduce((sum, { imageCount }) => sum + imageCount, 0),
      diaryCount: diaries.length,
      show: this.ref.read(diaryConfigStateProvider).showThatDay,
    }
  }
}

export const thisDayThatYearProvider = notifierProvider(
  'thisDayThatYearProvider',
  () => new ThisDayThatYear(),
)
