import { now } from '#common/time/clock.ts'
import { fileNameDate } from '#common/time/file_name_date.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Returns the current date, hour and minute for the name of an archive, such as 2024_3_5_9_7. */
export function minuteStamp(): string {
  const time = now()
  const clock = toWallClock(time)
  return [fileNameDate(time), clock.getUTCHours(), clock.getUTCMinutes()].join('_')
}

/**
 * Returns the current date, hour, minute and milliseconds for the name of an archive. Other devices name their exports in the
 * same way.
 */
export const millisecondStamp = (): string => `${minuteStamp()}_${now() % 1000}`
