import { BugHelper } from '#app/bridge/bug_helper.ts'
import { onCoreEvent } from '#app/bridge/core.ts'
import type { Ref } from '#app/providers/build.ts'
import { type DataChange, mergeChanges } from '#common/tables/data_change.ts'
import type { Table } from '#common/tables/table.ts'
import { sleep } from '#common/time/sleep.ts'

/** An import or a sync writes again and again; the page need not draw each step of it, and less and less the longer it goes on. */
const [shortestPause, longestPause] = [30, 480]

let stillness: Promise<unknown> = Promise.resolve()

/** Lets the page hear of no change until then: a card that goes would be away before, and what moves would stutter. */
export function pauseRefresh(until: Promise<unknown>): void {
  stillness = Promise.allSettled([stillness, until])
}

async function untilStill(): Promise<void> {
  for (let awaited: unknown; awaited !== stillness; ) {
    awaited = stillness
    await awaited
  }
}

/**
 * Says in a holder's build which tables its value rests on. When one of them has changed, whoever wrote, the holder
 * asks again: once for many changes in one go, and never while an answer is still on its way.
 */
export function refreshOnChange(
  ref: Pick<Ref, 'onDispose'>,
  tables: readonly Table[],
  ask: (change: DataChange) => Promise<unknown>,
): void {
  const names = new Set(tables.map(({ sqlName }) => sqlName))
  /** What has changed since the last question. */
  let news: DataChange | undefined
  let isAsking = false

  const askAgain = async () => {
    isAsking = true
    for (let pause = shortestPause; news; pause = Math.min(pause * 2, longestPause)) {
      await sleep(pause)
      await untilStill()
      const change = news
      news = undefined
      if (change) await ask(change).catch((error) => BugHelper.report(error))
    }
    isAsking = false
  }
  const stop = onCoreEvent('dataChanged', (change) => {
    if (!change.tables.some((name) => names.has(name))) return
    news = news ? mergeChanges(news, change) : change
    if (!isAsking) void askAgain()
  })
  ref.onDispose(() => {
    stop()
    news = undefined
  })
}
