import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DayMs } from '#common/time/day_ms.ts'

type HeatMap = ReadonlyMap<DayMs, DiaryCount>

/** What the calendar shows of each day that has entries. */
export class HeatMapInfo extends Notifier<HeatMap> {
  build(): HeatMap {
    return new Map()
  }

  async refresh(): Promise<void> {
    const days = await core.diaryPieceDao.getCalendarInfo()
    this.state = new Map(days.map((day) => [day.date, day]))
  }

  async replaceDayImage(day: DayMs, image: string): Promise<void> {
    const known = this.state.get(day)
    if (known) this.state = new Map(this.state).set(day, { ...known, image })
    else await this.refresh()
  }
}

export const heatMapInfoProvider = notifierProvider('heatMapInfoProvider', () => new HeatMapInfo())
