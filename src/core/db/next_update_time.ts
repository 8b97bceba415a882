import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from './table_store.ts'

/**
 * Returns the time for a change to a row that was last changed at `last`. It is always later than `last`, which may come from a
 * device whose clock runs ahead: the new change would lose against it in the next merge.
 */
export function nextUpdateTime({ timeStep }: TableStore, last: Instant | undefined, time = now()): Instant {
  return last === undefined || time > last ? time : ((last + timeStep) as Instant)
}
