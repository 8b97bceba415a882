import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The day that is chosen in the calendar. The list of the home page follows it where it shows one day. */
class CalendarDate extends Notifier<DayMs> {
  /** The day on which it was chosen. */
  #chosenOn = TimeHelper.getUtcDate()

  build(): DayMs {
    this.ref.listen(homePageStateProvider, ({ homeDiaryType }) => {
      const day = filteringDay(homeDiaryType)
      if (day !== null) this.#choose(day)
    })
    return filteringDay(this.ref.read(homePageStateProvider).homeDiaryType) ?? TimeHelper.getUtcDate()
  }

  /** The person chose it, and wants to see it, whatever the page lists now. */
  changeSelectedDay(day: DayMs): void {
    this.#choose(day)
    const home = this.ref.notifier(homePageStateProvider)
    const mode = this.ref.read(homePageStateProvider).homeDiaryType
    if (HomeDiaryType.isTag(mode)) home.setTagDate(day)
    else if (!HomeDiaryType.isCalendar(mode) && !HomeDiaryType.isCalendarFive(mode)) home.setAsCalendar()
  }

  /** The program chose it. The day that is chosen already changes nothing. */
  updateDate(day: DayMs): void {
    if (day !== this.state) this.changeSelectedDay(day)
  }

  /** The calendar turned to another month: there it shows the same day as today's, or the month's last. */
  changeRangeDay(inMonth: DayMs): void {
    if (TimeHelper.isSameYearMonth(inMonth, this.state)) return
    const first = TimeHelper.getMonthFirstDay(inMonth)
    const today = DayMs.dayOfMonth(TimeHelper.getUtcDate())
    this.#turnTo(Math.min(DayMs.addDays(first, today - 1), TimeHelper.getMonthLastDate(inMonth)) as DayMs)
  }

  /** Today's page, left open over midnight, shows the new day when it is taken up again, and one writes for that day. */
  catchUp(): void {
    const today = TimeHelper.getUtcDate()
    if (this.state === this.#chosenOn && today !== this.#chosenOn) this.#turnTo(today)
  }

  #turnTo(day: DayMs): void {
    const { filterCalendar } = this.ref.read(homePageStateProvider).homeDiaryType
    // Where a tag's list shows this day only, both stay together.
    if (filterCalendar) this.ref.notifier(homePageStateProvider).setTagDate(day)
    else this.#choose(day)
  }

  #choose(day: DayMs): void {
    this.#chosenOn = TimeHelper.getUtcDate()
    this.state = day
  }
}

/** The day to which a tag's list is cut. The day that was touched before, while it was whole, is past. */
const filteringDay = ({ filterCalendar, calendarDate }: HomeDiaryType): DayMs | null =>
  filterCalendar ? calendarDate : null

export const calendarDateProvider = notifierProvider('calendarDateProvider', () => new CalendarDate())
