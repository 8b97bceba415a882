import { untracked } from '@preact/signals-core'

/** Runs the code of others, such as a listener's. If it fails, nobody else does: the error goes to the uncaught ones. */
export function runIsolated(task: () => void): void {
  try {
    untracked(task)
  } catch (error) {
    setTimeout(() => {
      throw error
    })
  }
}
