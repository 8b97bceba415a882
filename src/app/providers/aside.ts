import { untracked } from '@preact/signals-core'

/** Runs a listener's or an observer's code. If it fails, nobody else does: the error goes to the uncaught ones. */
export function aside(task: () => void): void {
  try {
    untracked(task)
  } catch (error) {
    setTimeout(() => {
      throw error
    })
  }
}
