import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { lastSampleDay } from './written_entries.ts'

/** Time of the last sample entry or comment on the last day, in minutes since midnight. */
const lastMinute = 21 * 60 + 31

/** Moves the dates of the sample entries so that they end today. */
export class DateShifter {
  /**
   * The current time, rounded down to a minute. It doesn't advance, so that the speed of the computer has no effect on the
   * entries.
   */
  readonly now = (Math.floor(now() / aMinute) * aMinute) as Instant
  readonly #today = CalendarDay.ofInstant(this.now)
  /**
   * Factor for the times of today's sample entries. Early in the day it moves the entries closer together, so that none is in
   * the future.
   */
  readonly #pace = Math.min(1, (this.now - this.#midnight(this.#today)) / aMinute / lastMinute)

  /** Converts a date and time of a sample entry, such as "2026-10-24 21:12", so that the last sample day is today. */
  read(at: string): { day: CalendarDay; time: Instant } {
    const [date = '', hours = 0, minutes = 0] = at.split(/[ :]/)
    const daysAgo = Math.round(
      (lastSampleDay - Date.parse(date)) / (CalendarDay.addDays(lastSampleDay, 1) - lastSampleDay),
    )
    const day = CalendarDay.addDays(this.#today, -daysAgo)
    const pace = daysAgo === 0 ? this.#pace : 1
    const time = this.#midnight(day) + (Number(hours) * 60 + Number(minutes)) * pace * aMinute
    return { day, time: Math.floor(daysAgo < 0 ? time : Math.min(time, this.now)) as Instant }
  }

  #midnight(day: CalendarDay): number {
    return TimeHelper.millisToLocalDate(day).getTime()
  }
}
