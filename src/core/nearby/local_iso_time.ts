import { systemTime } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Returns the local time, for example 2024-01-02T03:04:05.678. */
export const localIsoTime = (): string =>
  toWallClock(systemTime() as Millis)
    .toISOString()
    .slice(0, -1)
