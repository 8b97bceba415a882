import type {
  AuthenticationResponseJSON,
  PublicKeyCredentialCreationOptionsJSON,
  PublicKeyCredentialRequestOptionsJSON,
  RegistrationResponseJSON,
  WebAuthnCredential,
} from '@simplewebauthn/server'
import { tryParseJson } from '#common/records/json_members.ts'
import { S } from '#common/texts/s.ts'
import { aMinute } from '#common/time/durations.ts'
import type { SecretStore } from '#core/settings/secret_store.ts'

export type StoredWebAuthnKey = Omit<WebAuthnCredential, 'publicKey'> & { readonly publicKey: string }

const storageKey = 'device_keys'
/** Host name to which WebAuthn binds the device keys. The port doesn't matter. */
const rpID = 'localhost'
const challengeLifetime = 5 * aMinute

/** Loads the WebAuthn library on demand, because it needs half a megabyte and most users have no device key. */
const loadWebAuthn = () => import('@simplewebauthn/server')

/**
 * WebAuthn keys, by which the device unlocks the diary after it has checked the owner's fingerprint, face or PIN. The device
 * keeps the private key and signs a challenge. The public key that checks the signature is stored here.
 */
export class WebAuthnKeys {
  readonly #secrets: SecretStore
  #challenge: { readonly challenge: string; readonly end: number } | undefined
  #origin = ''

  constructor(secrets: SecretStore) {
    this.#secrets = secrets
  }

  /** Sets the address of the page. Its origin is part of what the device signs. */
  setPageUrl(address: string): void {
    this.#origin = new URL(address).origin
  }

  get all(): readonly StoredWebAuthnKey[] {
    const stored = tryParseJson(this.#secrets.get(storageKey) ?? '')
    return Array.isArray(stored) ? stored : []
  }

  async createRegistration(): Promise<PublicKeyCredentialCreationOptionsJSON> {
    const { generateRegistrationOptions } = await loadWebAuthn()
    const options = await generateRegistrationOptions({
      rpID,
      rpName: S.appName,
      userName: S.appName,
      authenticatorSelection: {
        authenticatorAttachment: 'platform',
        residentKey: 'discouraged',
        userVerification: 'required',
      },
    })
    this.#rememberChallenge(options.challenge)
    return options
  }

  async createChallenge(): Promise<PublicKeyCredentialRequestOptionsJSON> {
    const { generateAuthenticationOptions } = await loadWebAuthn()
    const allowCredentials = this.all.map(({ id, transports }) => ({ id, ...(transports && { transports }) }))
    const options = await generateAuthenticationOptions({
      rpID,
      allowCredentials,
      userVerification: 'required',
    })
    this.#rememberChallenge(options.challenge)
    return options
  }

  /**
   * Returns the new key, which the caller must store. Returns null if the device didn't create it for the current challenge.
   */
  async verifyNewKey(response: RegistrationResponseJSON): Promise<StoredWebAuthnKey | null> {
    const { verifyRegistrationResponse } = await loadWebAuthn()
    const { verified, registrationInfo } = await verifyRegistrationResponse({
      response,
      ...this.#takeExpectedValues(),
    }).catch(failed)
    if (!verified || !registrationInfo) return null
    const { credential } = registrationInfo
    return { ...credential, publicKey: Buffer.from(credential.publicKey).toString('base64url') }
  }

  async verify(response: AuthenticationResponseJSON): Promise<boolean> {
    const expected = this.#takeExpectedValues()
    const key = this.all.find(({ id }) => id === response.id)
    if (!key) return false
    const { verifyAuthenticationResponse } = await loadWebAuthn()
    const credential = { ...key, publicKey: new Uint8Array(Buffer.from(key.publicKey, 'base64url')) }
    const { verified, authenticationInfo } = await verifyAuthenticationResponse({
      response,
      credential,
      ...expected,
    }).catch(failed)
    if (!verified || !authenticationInfo) return false
    const counter = authenticationInfo.newCounter
    this.store(this.all.map((known) => (known.id === key.id ? { ...known, counter } : known)))
    return true
  }

  /** Stores the device keys. The caller can wait for the disk with `KeyValueStore.flushed`. */
  store(keys: readonly StoredWebAuthnKey[]): void {
    const written =
      keys.length > 0 ? this.#secrets.put(storageKey, JSON.stringify(keys)) : this.#secrets.remove(storageKey)
    written.catch(() => {})
  }

  #rememberChallenge(challenge: string): void {
    this.#challenge = { challenge, end: performance.now() + challengeLifetime }
  }

  /**
   * Returns the values that a response must contain, and forgets the challenge: it can be used only once, even if the response
   * is wrong.
   */
  #takeExpectedValues() {
    const pending = this.#challenge
    this.#challenge = undefined
    const isValid = pending !== undefined && performance.now() < pending.end
    return {
      expectedChallenge: (challenge: string) => isValid && challenge === pending.challenge,
      expectedOrigin: this.#origin,
      expectedRPID: rpID,
      requireUserVerification: true,
    }
  }
}

/** Result of the check of a malformed WebAuthn response: the check has failed. */
const failed = () => ({ verified: false, registrationInfo: undefined, authenticationInfo: undefined })
