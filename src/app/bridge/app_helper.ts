import type { DeviceFacts } from '#core/api.ts'

let facts: DeviceFacts | undefined

export const AppHelper = {
  /** What the diary knows of itself and of the device: nothing until the person has agreed to the privacy notice. */
  get facts(): DeviceFacts {
    if (!facts) throw new Error('The page has no core yet')
    return facts
  },

  adoptFacts(next: DeviceFacts): void {
    facts = next
  },
}
