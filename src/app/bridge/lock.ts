import { computed, signal } from '@preact/signals-core'
import type { LockState } from '#common/lock/lock_state.ts'

/** State of the lock, as the core has last reported it. `lockPage` changes it before the core has answered. */
export const lockState = signal<LockState>({ isLocked: false, digits: 0, hasKey: false, wait: 0 })

/**
 * Whether the diary is locked. Meanwhile nearly all calls to the core wait. Code that handles events from outside, such as an
 * opened link, must wait too: `await untilUnlocked()`.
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
