/*
 * Asks the user for a moment in two steps, first the day and then the time in a bottom sheet, and
 * joins both into one timestamp.
 */
import type { TimeOfDay } from '#app/widgets/wheel/cupertino_time_picker.tsx'
import { EditTimePicker } from '#app/widgets/wheel/edit_time_picker.tsx'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { NavigationHelper } from './navigation_helper.tsx'

interface Days {
  readonly firstDate: DayMs
  readonly initialDate: DayMs
  readonly lastDate: DayMs
}

const morning: TimeOfDay = { hour: 8, minute: 0 }

export const DateTimeHelper = {
  /** Asks for a day and then for a time. Who chooses no time means the morning of that day. */
  async showDateTimePicker({ firstDate, initialDate, lastDate }: Days): Promise<Millis | null> {
    const day = await NavigationHelper.showAppDatePicker({
      initialDate,
      lowerDate: firstDate,
      upperDate: lastDate,
    })
    // Without a day there is nothing to add a time to, so the second sheet doesn't open.
    if (day === null) return null
    const time = await NavigationHelper.showBottomDialog<TimeOfDay>(
      <EditTimePicker initialTime={{ hour: 0, minute: 0 }} />,
      { surfaceColor: true },
    )
    // Only null falls back to 8:00. A confirmed 0:00 is an object, so midnight stays midnight.
    const { hour, minute } = time ?? morning
    return TimeHelper.millisToLocalDate(day).setHours(hour, minute) as Millis
  },
}
