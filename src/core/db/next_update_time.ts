import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { TableStore } from './table_store.ts'

/**
 * Returns the new update time for a row that is changed now. `last` is the row's previous update time, perhaps from a device
 * whose clock runs ahead. The new time is always later, because otherwise the change would lose in the next merge.
 */
export function nextUpdateTime({ timeStep }: TableStore, last: Instant | undefined, time = now()): Instant {
  return last === undefined || time > last ? time : ((last + timeStep) as Instant)
}
