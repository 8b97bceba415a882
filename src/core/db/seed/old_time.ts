import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** What the diary itself has put in is so old that whatever another device has instead of it wins. */
export function oldTime(): Millis {
  return TimeHelper.millisToLocalDate(DayMs.of(1990, 1, 1)).getTime() as Millis
}
