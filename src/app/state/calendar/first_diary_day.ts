import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The day of the earliest entry. */
class FirstDiaryDay extends Notifier<CalendarDay> {
  build(): CalendarDay {
    refreshOnChange(this.ref, [diaryPiece], () => this.refresh())
    return TimeHelper.getUtcDate()
  }

  /** Loads the day of the earliest entry again. Doesn't throw: after an error, the last known day stays. */
  async refresh(): Promise<void> {
    try {
      this.state = await core.diaryPieceDao.getFirstDiaryDay()
    } catch (error) {
      BugHelper.report(error)
    }
  }
}

export const firstDiaryDayProvider = notifierProvider('firstDiaryDayProvider', () => new FirstDiaryDay())
