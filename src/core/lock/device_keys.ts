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

export type StoredKey = Omit<WebAuthnCredential, 'publicKey'> & { readonly publicKey: string }

const place = 'device_keys'
/** The name for which browsers make keys, whatever the port is. */
const rpID = 'localhost'
const patience = 5 * aMinute

/** Half a megabyte that only a person with such a key needs. */
const checks = () => import('@simplewebauthn/server')

/**
 * The keys by which a device itself opens the diary, once it has seen its owner's finger, face or code. The device keeps the
 * secret half and signs a question with it; here lies the half that can check this.
 */
export class DeviceKeys {
  readonly #secrets: SecretStore
  #question: { readonly challenge: string; readonly end: number } | undefined
  #origin = ''

  constructor(secrets: SecretStore) {
    this.#secrets = secrets
  }

  /** The address at which pages ask the device. */
  livesAt(address: string): void {
    this.#origin = new URL(address).origin
  }

  get all(): readonly StoredKey[] {
    const stored = tryParseJson(this.#secrets.get(place) ?? '')
    return Array.isArray(stored) ? stored : []
  }

  async askNew(): Promise<PublicKeyCredentialCreationOptionsJSON> {
    const { generateRegistrationOptions } = await checks()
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
    this.#ask(options.challenge)
    return options
  }

  async ask(): Promise<PublicKeyCredentialRequestOptionsJSON> {
    const { generateAuthenticationOptions } = await checks()
    const allowCredentials = this.all.map(({ id, transports }) => ({ id, ...(transports && { transports }) }))
    const options = await generateAuthenticationOptions({
      rpID,
      allowCredentials,
      userVerification: 'required',
    })
    this.#ask(options.challenge)
    return options
  }

  /** Answers the new key, which then is to be kept, or null when the device didn't make it for this question. */
  async take(response: RegistrationResponseJSON): Promise<StoredKey | null> {
    const { verifyRegistrationResponse } = await checks()
    const { verified, registrationInfo } = await verifyRegistrationResponse({
      response,
      ...this.#expected(),
    }).catch(refused)
    if (!verified || !registrationInfo) return null
    const { credential } = registrationInfo
    return { ...credential, publicKey: Buffer.from(credential.publicKey).toString('base64url') }
  }

  async opens(response: AuthenticationResponseJSON): Promise<boolean> {
    const expected = this.#expected()
    const key = this.all.find(({ id }) => id === response.id)
    if (!key) return false
    const { verifyAuthenticationResponse } = await checks()
    const credential = { ...key, publicKey: new Uint8Array(Buffer.from(key.publicKey, 'base64url')) }
    const { verified, authenticationInfo } = await verifyAuthenticationResponse({
      response,
      credential,
      ...expected,
    }).catch(refused)
    if (!verified || !authenticationInfo) return false
    const counter = authenticationInfo.newCounter
    this.keep(this.all.map((known) => (known.id === key.id ? { ...known, counter } : known)))
    return true
  }

  /** It reaches the disk together with all else that is set in one go. */
  keep(keys: readonly StoredKey[]): void {
    const kept =
      keys.length > 0 ? this.#secrets.put(place, JSON.stringify(keys)) : this.#secrets.remove(place)
    kept.catch(() => {})
  }

  #ask(challenge: string): void {
    this.#question = { challenge, end: performance.now() + patience }
  }

  /** Each question counts once, whatever becomes of its answer. */
  #expected() {
    const question = this.#question
    this.#question = undefined
    const isOpen = question !== undefined && performance.now() < question.end
    return {
      expectedChallenge: (challenge: string) => isOpen && challenge === question.challenge,
      expectedOrigin: this.#origin,
      expectedRPID: rpID,
      requireUserVerification: true,
    }
  }
}

/** An answer that isn't well made is no answer. */
const refused = () => ({ verified: false, registrationInfo: undefined, authenticationInfo: undefined })
