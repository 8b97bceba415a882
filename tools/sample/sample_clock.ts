import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { lastDay } from './life.ts'

/** The last thing that happens on the last day, in minutes since midnight. */
const lastMinute = 21 * 60 + 31

/** Moves the moments of the sample life so that they end today. */
export class SampleClock {
  /** To the minute, and it stands still: how fast the machine is doesn't show in the diary. */
  readonly now = (Math.floor(now() / aMinute) * aMinute) as Millis
  readonly #today = DayMs.ofInstant(this.now)
  /** When it is early, today's moments stand closer together: none of them lies ahead. */
  readonly #pace = Math.min(1, (this.now - this.#midnight(this.#today)) / aMinute / lastMinute)

  /** Takes the date and the time of day as "2026-10-24 21:12". */
  read(at: string): { day: DayMs; time: Millis } {
    const [date = '', hours = 0, minutes = 0] = at.split(/[ :]/)
    const daysAgo = Math.round((lastDay - Date.parse(date)) / (DayMs.addDays(lastDay, 1) - lastDay))
    const day = DayMs.addDays(this.#today, -daysAgo)
    const pace = daysAgo === 0 ? this.#pace : 1
    const time = this.#midnight(day) + (Number(hours) * 60 + Number(minutes)) * pace * aMinute
    return { day, time: Math.floor(daysAgo < 0 ? time : Math.min(time, this.now)) as Millis }
  }

  #midnight(day: DayMs): number {
    return TimeHelper.millisToLocalDate(day).getTime()
  }
}
