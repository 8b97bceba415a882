import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The day that is selected in the calendar. If the home page lists a single day, it is this one. */
class CalendarDate extends Notifier<CalendarDay> {
  /** Today's date at the time of the last selection. */
  #selectedOn = TimeHelper.getUtcDate()

  build(): CalendarDay {
    this.ref.listen(homePageStateProvider, ({ homeDiaryType }) => {
      const day = filterDay(homeDiaryType)
      if (day !== null) this.#setDay(day)
    })
    return filterDay(this.ref.read(homePageStateProvider).homeDiaryType) ?? TimeHelper.getUtcDate()
  }

  /** Called when the user selects a day. If the home page can't show a single day now, it switches to the calendar. */
  changeSelectedDay(day: CalendarDay): void {
    this.#setDay(day)
    const home = this.ref.notifier(homePageStateProvider)
    const mode = this.ref.read(homePageStateProvider).homeDiaryType
    if (HomeDiaryType.isTag(mode)) home.setTagDate(day)
    else if (!HomeDiaryType.isCalendar(mode) && !HomeDiaryType.isCalendarFive(mode)) home.setAsCalendar()
  }

  /** Selects a day for the app, not for the user. Does nothing if the day is selected already. */
  updateDate(day: CalendarDay): void {
    if (day !== this.state) this.changeSelectedDay(day)
  }

  /**
   * Called when the calendar shows another month. Selects the same day of the month as today, or the last day of a shorter
   * month.
   */
  changeRangeDay(inMonth: CalendarDay): void {
    if (TimeHelper.isSameYearMonth(inMonth, this.state)) return
    const first = TimeHelper.getMonthFirstDay(inMonth)
    const today = CalendarDay.dayOfMonth(TimeHelper.getUtcDate())
    this.#selectDay(
      Math.min(CalendarDay.addDays(first, today - 1), TimeHelper.getMonthLastDate(inMonth)) as CalendarDay,
    )
  }

  /**
   * If today was selected and the app has stayed open over midnight, selects the new day. New entries then get the right date.
   */
  catchUp(): void {
    const today = TimeHelper.getUtcDate()
    if (this.state === this.#selectedOn && today !== this.#selectedOn) this.#selectDay(today)
  }

  #selectDay(day: CalendarDay): void {
    const { filterCalendar } = this.ref.read(homePageStateProvider).homeDiaryType
    // If a tag's list shows only the selected day, that filter must change too.
    if (filterCalendar) this.ref.notifier(homePageStateProvider).setTagDate(day)
    else this.#setDay(day)
  }

  #setDay(day: CalendarDay): void {
    this.#selectedOn = TimeHelper.getUtcDate()
    this.state = day
  }
}

/** Returns the day by which a tag's list is filtered, or null. Without the filter, the stored day has no meaning. */
const filterDay = ({ filterCalendar, calendarDate }: HomeDiaryType): CalendarDay | null =>
  filterCalendar ? calendarDate : null

export const calendarDateProvider = notifierProvider('calendarDateProvider', () => new CalendarDate())
