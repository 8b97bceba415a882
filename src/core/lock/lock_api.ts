import type {
  AuthenticationResponseJSON,
  PublicKeyCredentialCreationOptionsJSON,
  PublicKeyCredentialRequestOptionsJSON,
  RegistrationResponseJSON,
} from '@simplewebauthn/server'
import type { LockState } from '#common/lock/lock_state.ts'

/**
 * The lock. The core keeps it and the page only draws it: no code and no key is checked there. Whoever sets or removes a part
 * of it has to be in the diary already.
 */
export interface LockApi {
  state(): LockState
  /** The diary is put away. Without a lock it stays open. */
  close(): LockState
  open(digits: string): Promise<Opened>
  /** What the browser asks the device with. Each question counts once. */
  askKey(): Promise<PublicKeyCredentialRequestOptionsJSON>
  openByKey(answer: AuthenticationResponseJSON): Promise<Opened>

  /** Where there is another passcode, that has to be removed first. Said twice, it sets one. */
  setCode(digits: string): Promise<LockState>
  /** Where the device's key is then the only way in, it has to show that it still opens. */
  removeCode(digits: string, answer: AuthenticationResponseJSON | null): Promise<Opened>
  askNewKey(): Promise<PublicKeyCredentialCreationOptionsJSON>
  /** `type` is that of an `AppLock`. */
  setKey(answer: RegistrationResponseJSON, type: number): Promise<Opened>
  /** Takes the device's key off and leaves the passcode. */
  removeKey(digits: string): Promise<Opened>
  /** Takes off the whole lock. */
  removeByKey(answer: AuthenticationResponseJSON): Promise<Opened>
}

/** What has become of a code or a key. */
export interface Opened {
  readonly succeeded: boolean
  readonly state: LockState
  /** Shown by the same page when its line breaks, it finds the diary open. */
  readonly pass: string | null
  /** Something has happened meanwhile that the page doesn't know of. */
  readonly isBehind: boolean
}
