import { computed, signal } from '@preact/signals-core'
import type { LockState } from '#common/lock/lock_state.ts'

/** What the core has said of the lock, or will say in a moment. */
export const lockState = signal<LockState>({ isLocked: false, digits: 0, hasKey: false, wait: 0 })

/**
 * Whether the diary is locked. While it is, the core answers for nothing that it holds, and calls wait until it is open. What
 * comes from outside, as a link does, waits too: `await untilUnlocked()`.
 */
export const isLocked = computed(() => lockState.value.isLocked)

export async function untilUnlocked(): Promise<void> {
  if (!isLocked.value) return
  await new Promise<void>((resolve) => {
    const stop = isLocked.subscribe((locked) => {
      if (locked) return
      resolve()
      queueMicrotask(() => stop())
    })
  })
}
