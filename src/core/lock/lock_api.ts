import type {
  AuthenticationResponseJSON,
  PublicKeyCredentialCreationOptionsJSON,
  PublicKeyCredentialRequestOptionsJSON,
  RegistrationResponseJSON,
} from '@simplewebauthn/server'
import type { LockState } from '#common/lock/lock_state.ts'

/**
 * Calls by which the page locks and unlocks the diary. The core checks all passcodes and device keys; the page only shows the
 * lock screen. The passcode and the key can only be changed while the diary is unlocked.
 */
export interface LockApi {
  state(): LockState
  /** Locks the diary. Without a passcode or a device key it stays unlocked. */
  close(): LockState
  open(digits: string): Promise<UnlockResult>
  /**
   * Returns WebAuthn options with a new challenge, which the device signs for `openByKey`. Each challenge can be used only
   * once.
   */
  askKey(): Promise<PublicKeyCredentialRequestOptionsJSON>
  openByKey(answer: AuthenticationResponseJSON): Promise<UnlockResult>

  /**
   * Sets the passcode. Fails if the diary has a different one, which must be removed first. A repeated call with the same
   * passcode does no harm.
   */
  setCode(digits: string): Promise<LockState>
  /**
   * Removes the passcode. If there is a device key, `answer` must prove that the key still works, because it will be the only
   * way to unlock the diary.
   */
  removeCode(digits: string, answer: AuthenticationResponseJSON | null): Promise<UnlockResult>
  askNewKey(): Promise<PublicKeyCredentialCreationOptionsJSON>
  /**
   * Stores a device key, with which the user can unlock the diary. `type` is a value of `AppLock`: it says whether the device
   * recognizes its owner by face or by fingerprint.
   */
  setKey(answer: RegistrationResponseJSON, type: number): Promise<UnlockResult>
  /** Removes the device key and keeps the passcode. */
  removeKey(digits: string): Promise<UnlockResult>
  /** Removes the passcode and the device key, if `answer` proves that the user can still use the key. */
  removeByKey(answer: AuthenticationResponseJSON): Promise<UnlockResult>
}

/** Result of an attempt to unlock the diary or to change its lock. */
export interface UnlockResult {
  readonly succeeded: boolean
  readonly state: LockState
  /** Pass with which the page can reconnect without unlocking the diary again. Null if the attempt has failed. */
  readonly pass: string | null
  /** Whether the page has missed events, so that it must load its data again. */
  readonly isBehind: boolean
}
