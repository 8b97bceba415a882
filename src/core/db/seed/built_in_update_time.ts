import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Update time of built-in content. It is so old that a changed version from another device always wins. */
export function oldTime(): Instant {
  return TimeHelper.millisToLocalDate(CalendarDay.of(1990, 1, 1)).getTime() as Instant
}
