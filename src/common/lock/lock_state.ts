/** What a page knows of the lock, also from outside. */
export interface LockState {
  readonly isLocked: boolean
  /** How many digits the passcode has; 0 when there is none. */
  readonly digits: number
  /** The device itself opens the diary, too. */
  readonly hasKey: boolean
  /** So many milliseconds after wrong codes no other one counts. */
  readonly wait: number
}
