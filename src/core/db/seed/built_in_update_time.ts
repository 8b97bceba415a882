import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Update time of built-in content. It is so old that a changed version from another device always wins. */
export function oldTime(): Millis {
  return TimeHelper.millisToLocalDate(DayMs.of(1990, 1, 1)).getTime() as Millis
}
