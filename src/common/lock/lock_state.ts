/** State of the app's lock. Pages can read it even while the app is locked. */
export interface LockState {
  readonly isLocked: boolean
  /** Number of digits of the passcode, or 0 if there is none. */
  readonly digits: number
  /** Whether the user can unlock the app with the device's own lock, such as a fingerprint. */
  readonly hasKey: boolean
  /** Time in ms until the next passcode is accepted, after wrong ones. */
  readonly wait: number
}
