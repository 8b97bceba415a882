import { setImmediate } from 'node:timers/promises'

const longest = 8

/** Lets a long computation pause often enough that the page doesn't notice it: `await breath()` after each small piece. */
export function createYield(): () => Promise<void> | undefined {
  let last = performance.now()
  return () => {
    if (performance.now() - last < longest) return undefined
    return setImmediate().then(() => {
      last = performance.now()
    })
  }
}
