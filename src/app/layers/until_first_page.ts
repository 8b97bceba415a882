import { layers } from './layers.ts'

let lastTurn = Promise.resolve()

/**
 * Until nothing lies on the first page: for what has to be read, and must come over nobody's writing. Several that wait come
 * one after the other.
 */
export function untilFirstPage(): Promise<void> {
  const turn = lastTurn.then(untilNothingLies)
  // A moment later, whoever had this turn has opened what there is to read.
  lastTurn = turn.then(() => new Promise((resolve) => setTimeout(resolve)))
  return turn
}

async function untilNothingLies(): Promise<void> {
  while (layers.canPop) {
    await new Promise<void>((resolve) => {
      const stop = layers.layers.subscribe((open) => {
        if (open.length > 1) return
        resolve()
        queueMicrotask(() => stop())
      })
    })
  }
}
