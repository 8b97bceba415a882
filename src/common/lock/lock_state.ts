/** State of the app's lock. Locked pages can read it too. */
export interface LockState {
  readonly isLocked: boolean
  /** Number of digits of the passcode, or 0 if there is none. */
  readonly digits: number
  /** Whether the user can also unlock the app with the device's own lock, such as a fingerprint. */
  readonly hasKey: boolean
  /** Time in ms until the next code is accepted, after wrong ones. */
  readonly wait: number
}
