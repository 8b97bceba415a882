/*
 * Holds the calendar's state in four separate notifiers: the chosen day, the summary of each day,
 * the first day with an entry, and whether the calendar is open. Building them reads nothing from
 * the database. The heat map and the first day keep their starting values until a caller runs
 * refresh.
 */
import { core } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { DiaryCount } from '#common/records/entries/diary_count.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The day that is chosen in the calendar. */
export class CalendarDate extends Notifier<DayMs> {
  build(): DayMs {
    return TimeHelper.getUtcDate()
  }

  updateDate(day: DayMs): void {
    this.state = day
  }
}

export const calendarDateProvider = notifierProvider('calendarDateProvider', () => new CalendarDate())

type HeatMap = ReadonlyMap<DayMs, DiaryCount>

/** What the calendar shows of each day that has entries. */
export class HeatMapInfo extends Notifier<HeatMap> {
  build(): HeatMap {
    return new Map()
  }

  /**
   * Replaces the whole map, so days that no longer have entries disappear. If the request fails,
   * the old map stays and the caller gets the error.
   */
  async refresh(): Promise<void> {
    const days = await core.diaryPieceDao.getCalendarInfo()
    this.state = new Map(days.map((day) => [day.date, day]))
  }

  async replaceDayImage(day: DayMs, image: string): Promise<void> {
    const known = this.state.get(day)
    // Sets a copy as the new state and leaves the old map untouched. The day's other values are
    // kept; a day that isn't in the map has none, so everything is loaded again.
    if (known) this.state = new Map(this.state).set(day, { ...known, image })
    else await this.refresh()
  }
}

export const heatMapInfoProvider = notifierProvider('heatMapInfoProvider', () => new HeatMapInfo())

/** The day of the earliest entry. */
export class FirstDiaryDay extends Notifier<DayMs> {
  /**
   * Today stands in until refresh has loaded the real day.
   */
  build(): DayMs {
    return TimeHelper.getUtcDate()
  }

  async refresh(): Promise<void> {
    this.state = await core.diaryPieceDao.getFirstDiaryDay()
  }
}

export const firstDiaryDayProvider = notifierProvider('firstDiaryDayProvider', () => new FirstDiaryDay())

/** Whether the calendar on the home page is open. */
export class CalendarVisible extends Notifier<boolean> {
  build(): boolean {
    return false
  }

  setVisible(): void {
    this.state = true
  }

  setInvisible(): void {
    this.state = false
  }
}

export const calendarVisibleProvider = notifierProvider(
  'calendarVisibleProvider',
  () => new CalendarVisible(),
)
