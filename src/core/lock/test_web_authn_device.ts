/*
 * Builds WebAuthn registrations and signed responses from a key pair in memory, in the JSON form
 * that a browser sends to the server. A challenge goes in, and the same id and key are used for as
 * long as the instance lives, so what `register` returned can later verify what `respond` signs.
 * The options change the signed content itself, so a deviating response still has a valid
 * signature and is refused for its content.
 */
import { createHash, generateKeyPairSync, randomBytes, sign } from 'node:crypto'
import type { AuthenticationResponseJSON, RegistrationResponseJSON } from '@simplewebauthn/server'

const sha256 = (data: string | Buffer) => createHash('sha256').update(data).digest()
const toBase64Url = (data: Buffer | string) => Buffer.from(data).toString('base64url')
const bytes = (...all: number[]) => Buffer.from(all)

/**
 * Variations of a simulated WebAuthn response: the page's address, as the browser reports it to the device, and whether the
 * device has recognized its owner.
 */
interface ResponseOptions {
  readonly origin?: string
  readonly rpId?: string
  /**
   * False leaves out the flag on which a check with `requireUserVerification` insists.
   */
  readonly isOwner?: boolean
}

/** Simulates a device with a WebAuthn key, and returns responses as a browser would. */
export class TestWebAuthnDevice {
  readonly #id = randomBytes(16)
  readonly #pair = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  readonly #origin: string

  constructor(origin: string) {
    this.#origin = origin
  }

  register({ challenge }: { challenge: string }, options: ResponseOptions = {}): RegistrationResponseJSON {
    // The empty defaults only satisfy the types. An exported P-256 key has both coordinates, each
    // 32 bytes long, as the fixed lengths below require.
    const { x = '', y = '' } = this.#pair.publicKey.export({ format: 'jwk' })
    const key = Buffer.concat([
      bytes(0xa5, 1, 2, 3, 0x26, 0x20, 1, 0x21, 0x58, 32),
      Buffer.from(x, 'base64url'),
      bytes(0x22, 0x58, 32),
      Buffer.from(y, 'base64url'),
    ])
    const credential = Buffer.concat([Buffer.alloc(16), bytes(0, this.#id.length), this.#id, key])
    const data = Buffer.concat([this.#authenticatorData(0x40, options), credential])
    const attestationObject = Buffer.concat([
      bytes(0xa3, 0x63),
      Buffer.from('fmt'),
      bytes(0x64),
      Buffer.from('none'),
      bytes(0x67),
      Buffer.from('attStmt'),
      bytes(0xa0, 0x68),
      Buffer.from('authData'),
      bytes(0x58, data.length),
      data,
    ])
    const clientDataJSON = this.#clientData('webauthn.create', challenge, options)
    return {
      ...this.#ids(),
      response: {
        clientDataJSON: toBase64Url(clientDataJSON),
        attestationObject: toBase64Url(attestationObject),
      },
    }
  }

  respond({ challenge }: { challenge: string }, options: ResponseOptions = {}): AuthenticationResponseJSON {
    const clientDataJSON = this.#clientData('webauthn.get', challenge, options)
    const authenticatorData = this.#authenticatorData(0, options)
    // For an EC key, `sign` returns the DER form by default, which is also the form WebAuthn uses
    // for this kind of key.
    const signature = sign(
      'sha256',
      Buffer.concat([authenticatorData, sha256(clientDataJSON)]),
      this.#pair.privateKey,
    )
    return {
      ...this.#ids(),
      response: {
        clientDataJSON: toBase64Url(clientDataJSON),
        authenticatorData: toBase64Url(authenticatorData),
        signature: toBase64Url(signature),
      },
    }
  }

  /**
   * `WebAuthnKeys.verify` finds the stored key by this id, so registration and response must carry
   * the same one.
   */
  #ids() {
    const id = toBase64Url(this.#id)
    return { id, rawId: id, type: 'public-key' as const, clientExtensionResults: {} }
  }

  /**
   * The default host equals the `rpID` of `WebAuthnKeys`. Its hash is stored, not the name, so
   * another `rpId` shows up as a different hash.
   */
  #authenticatorData(flags: number, { rpId = 'localhost', isOwner = true }: ResponseOptions): Buffer {
    return Buffer.concat([sha256(rpId), bytes(flags | (isOwner ? 5 : 1), 0, 0, 0, 0)])
  }

  /**
   * The challenge is copied as it came, because the options already contain it as base64url text.
   * Encoding it again would make the comparison fail.
   */
  #clientData(type: string, challenge: string, { origin = this.#origin }: ResponseOptions): string {
    return JSON.stringify({ type, challenge, origin, crossOrigin: false })
  }
}
