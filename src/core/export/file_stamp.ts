import { now } from '#common/time/clock.ts'
import { dayStamp } from '#common/time/day_stamp.ts'
import { wallClock } from '#common/time/wall_clock.ts'

/** 2024_3_5_9_7, which names an archive by its minute. */
export function minuteStamp(): string {
  const time = now()
  const clock = wallClock(time)
  return [dayStamp(time), clock.getUTCHours(), clock.getUTCMinutes()].join('_')
}

/** The minute with a millisecond behind it, as other devices name their files. */
export const fileStamp = (): string => `${minuteStamp()}_${now() % 1000}`
