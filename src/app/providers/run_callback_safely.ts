import { untracked } from '@preact/signals-core'

/**
 * Runs a callback of another module, such as a listener. If it throws, the caller continues, and the error is reported as an
 * uncaught one.
 */
export function runCallbackSafely(task: () => void): void {
  try {
    untracked(task)
  } catch (error) {
    setTimeout(() => {
      throw error
    })
  }
}
