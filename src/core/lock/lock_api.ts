import type {
  AuthenticationResponseJSON,
  PublicKeyCredentialCreationOptionsJSON,
  PublicKeyCredentialRequestOptionsJSON,
  RegistrationResponseJSON,
} from '@simplewebauthn/server'
import type { LockState } from '#common/lock/lock_state.ts'

/**
 * The lock of the diary. The core checks all codes and keys, and the page only shows the lock screen. To change the lock, the
 * diary must be unlocked.
 */
export interface LockApi {
  state(): LockState
  /** Locks the diary. Without a passcode or a device key it stays open. */
  close(): LockState
  open(digits: string): Promise<UnlockResult>
  /** Returns the WebAuthn options for `openByKey`. Each challenge can be used only once. */
  askKey(): Promise<PublicKeyCredentialRequestOptionsJSON>
  openByKey(answer: AuthenticationResponseJSON): Promise<UnlockResult>

  /** Sets the passcode. Fails if there is a different one, which must be removed first. A repeated call does no harm. */
  setCode(digits: string): Promise<LockState>
  /**
   * Removes the passcode. If there is a device key, `answer` must prove that it still works, because it is the only way to
   * unlock the diary afterwards.
   */
  removeCode(digits: string, answer: AuthenticationResponseJSON | null): Promise<UnlockResult>
  askNewKey(): Promise<PublicKeyCredentialCreationOptionsJSON>
  /** Stores a device key. `type` is the number of an `AppLock`. */
  setKey(answer: RegistrationResponseJSON, type: number): Promise<UnlockResult>
  /** Removes the device key and keeps the passcode. */
  removeKey(digits: string): Promise<UnlockResult>
  /** Removes the passcode and the device key. */
  removeByKey(answer: AuthenticationResponseJSON): Promise<UnlockResult>
}

/** Result of an attempt to unlock the diary or to change its lock. */
export interface UnlockResult {
  readonly succeeded: boolean
  readonly state: LockState
  /** Pass with which the page can reconnect without unlocking the diary again. */
  readonly pass: string | null
  /** Whether the page has missed events, so that it must load its data again. */
  readonly isBehind: boolean
}
