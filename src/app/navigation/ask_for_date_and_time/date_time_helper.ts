import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper, type TimeOfDay } from '#common/time/time_helper.ts'

interface Days {
  readonly firstDate: CalendarDay
  readonly initialDate: CalendarDay
  readonly lastDate: CalendarDay
}

const morning: TimeOfDay = { hour: 8, minute: 0 }

export const DateTimeHelper = {
  /** Asks the user for a day and then for a time. If the user closes the time picker without a choice, 8:00 is used. */
  async showDateTimePicker({ firstDate, initialDate, lastDate }: Days): Promise<Instant | null> {
    const day = await NavigationHelper.showAppDatePicker({
      initialDate,
      lowerDate: firstDate,
      upperDate: lastDate,
    })
    if (day === null) return null
    const time = await NavigationHelper.selectTime({ hour: 0, minute: 0 })
    const { hour, minute } = time ?? morning
    return TimeHelper.millisToLocalDate(day).setHours(hour, minute) as Instant
  },
}
