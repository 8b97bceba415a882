import { onCoreEvent } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import type { Ref } from '#app/providers/provider_build.ts'
import { type DataChange, mergeDataChanges } from '#common/tables/data_change.ts'
import type { Table } from '#common/tables/table.ts'
import { sleep } from '#common/time/sleep.ts'

/**
 * Shortest and longest delay between two refreshes in ms. The delay grows during an import or a sync, which write all the time,
 * because the page doesn't have to show every step.
 */
const [minDelay, maxDelay] = [30, 480]

let pauses: Promise<unknown> = Promise.resolve()

/**
 * Stops all refreshes until the promise settles. During an animation, a refresh would remove a disappearing card too early or
 * make the animation stutter.
 */
export function pauseRefresh(until: Promise<unknown>): void {
  pauses = Promise.allSettled([pauses, until])
}

async function untilResumed(): Promise<void> {
  for (let awaited: unknown; awaited !== pauses; ) {
    awaited = pauses
    await awaited
  }
}

/**
 * Calls `refresh` after a change in one of these tables, whoever has made it. Used in the build of a notifier that loads its
 * value from them. Changes that follow each other quickly cause one call, and there is never more than one call at a time.
 */
export function refreshOnChange(
  ref: Pick<Ref, 'onDispose'>,
  tables: readonly Table[],
  refresh: (change: DataChange) => Promise<unknown>,
): void {
  const names = new Set(tables.map(({ sqlName }) => sqlName))
  /** All changes in these tables since the last call of `refresh`. */
  let pendingChange: DataChange | undefined
  let isRefreshing = false

  const refreshUntilCurrent = async () => {
    isRefreshing = true
    for (let delay = minDelay; pendingChange; delay = Math.min(delay * 2, maxDelay)) {
      await sleep(delay)
      await untilResumed()
      const change = pendingChange
      pendingChange = undefined
      if (change) await refresh(change).catch((error) => BugHelper.report(error))
    }
    isRefreshing = false
  }
  const stop = onCoreEvent('dataChanged', (change) => {
    if (!change.tables.some((name) => names.has(name))) return
    pendingChange = pendingChange ? mergeDataChanges(pendingChange, change) : change
    if (!isRefreshing) void refreshUntilCurrent()
  })
  ref.onDispose(() => {
    stop()
    pendingChange = undefined
  })
}
