import { now } from '#common/time/clock.ts'
import type { Millis } from '#common/time/millis.ts'

/**
 * The update time of a change to a stored row: now, and later than the row's own. After a sync that one may come from a
 * device whose clock runs ahead, and the change would lose against it.
 */
export function laterThan(stored: { readonly updateTime: Millis } | undefined): Millis {
  return Math.max(now(), (stored?.updateTime ?? 0) + 1) as Millis
}
