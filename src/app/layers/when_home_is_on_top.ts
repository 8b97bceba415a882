import { layers } from './layers.ts'

let lastTurn: Promise<unknown> = Promise.resolve()

/**
 * Runs `show` as soon as no page or dialog is open above the home page. It is for messages that must be read but must not
 * interrupt writing. The next message waits until `show` of the one before has ended.
 */
export function whenHomeIsOnTop<Result>(show: () => Promise<Result>): Promise<Result> {
  const turn = lastTurn.then(untilHomeIsOnTop).then(show)
  lastTurn = turn.catch(() => {})
  return turn
}

async function untilHomeIsOnTop(): Promise<void> {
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
