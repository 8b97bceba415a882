import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'
import type { TableStore } from './table_store.ts'

/**
 * The time of a change to what was changed before: now, unless the last change was later. After a sync that one may come
 * from a device whose clock runs ahead, and the new one would lose against it.
 */
export function nextUpdateTime({ step }: TableStore, last: Millis | undefined, time = now()): Millis {
  return last === undefined || time > last ? time : ((last + step) as Millis)
}
