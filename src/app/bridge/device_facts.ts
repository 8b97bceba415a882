import type { DeviceFacts } from '#core/api.ts'

let facts: DeviceFacts | undefined

export const AppHelper = {
  /** Facts about the app and the device. They are empty until the user has agreed to the privacy notice. */
  get facts(): DeviceFacts {
    if (!facts) throw new Error('The page isn’t connected to the core yet')
    return facts
  },

  setFacts(next: DeviceFacts): void {
    facts = next
  },
}
