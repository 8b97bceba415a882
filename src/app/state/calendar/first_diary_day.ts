import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The day of the earliest entry. */
export class FirstDiaryDay extends Notifier<DayMs> {
  build(): DayMs {
    return TimeHelper.getUtcDate()
  }

  async refresh(): Promise<void> {
    this.state = await core.diaryPieceDao.getFirstDiaryDay()
  }
}

export const firstDiaryDayProvider = notifierProvider('firstDiaryDayProvider', () => new FirstDiaryDay())
