import { systemTime } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { toWallClock } from '#common/time/wall_clock.ts'

/** Returns the local time, for example 2024-01-02T03:04:05.678. */
export const localIsoTime = (): string =>
  toWallClock(systemTime() as Instant)
    .toISOString()
    .slice(0, -1)
