import { layers } from './layers.ts'

let lastTurn: Promise<unknown> = Promise.resolve()

/**
 * Waits until nothing lies on the first page: for what has to be read, and must come over nobody's writing. Several that wait
 * come one after the other, each with all that follows from its answer.
 */
export function whenHomeIsOnTop<Result>(show: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(untilNothingLies).then(show)
  lastTurn = turn.catch(() => {})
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
