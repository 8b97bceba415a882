import { setImmediate } from 'node:timers/promises'

const maxBlockingTime = 8

/**
 * Returns a function that keeps a long computation from blocking the process. Call `await yieldIfNeeded()` after each small
 * step: it pauses only if the last pause was more than 8 ms ago.
 */
export function createYield(): () => Promise<void> | undefined {
  let lastPause = performance.now()
  return () => {
    if (performance.now() - lastPause < maxBlockingTime) return undefined
    return setImmediate().then(() => {
      lastPause = performance.now()
    })
  }
}
