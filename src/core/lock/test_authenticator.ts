/*
 * Imitates the device's side of WebAuthn in software, so that key checks can be tested without
 * hardware. An instance keeps one id and one P-256 key pair: `make` hands out the public key, and
 * `answer` signs with the private one, so a verifier must know the result of `make` first. Both
 * use the same helpers, in which a test can override single values to get a response that should
 * be refused.
 */
import { createHash, generateKeyPairSync, randomBytes, sign } from 'node:crypto'
import type { AuthenticationResponseJSON, RegistrationResponseJSON } from '@simplewebauthn/server'

const sha256 = (data: string | Buffer) => createHash('sha256').update(data).digest()
const text = (data: Buffer | string) => Buffer.from(data).toString('base64url')
const bytes = (...all: number[]) => Buffer.from(all)

/** What the browser reports to the device, and whether the device has recognized its owner. */
interface Circumstances {
  readonly origin?: string
  readonly rpId?: string
  readonly isOwner?: boolean
}

/** Simulates a device with a WebAuthn key, and returns responses as a browser would. */
export class TestFinger {
  readonly #id = randomBytes(16)
  readonly #pair = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  readonly #origin: string

  constructor(origin: string) {
    this.#origin = origin
  }

  make({ challenge }: { challenge: string }, about: Circumstances = {}): RegistrationResponseJSON {
    const { x = '', y = '' } = this.#pair.publicKey.export({ format: 'jwk' })
    const key = Buffer.concat([
      bytes(0xa5, 1, 2, 3, 0x26, 0x20, 1, 0x21, 0x58, 32),
      Buffer.from(x, 'base64url'),
      bytes(0x22, 0x58, 32),
      Buffer.from(y, 'base64url'),
    ])
    // The id's length takes two bytes, of which the first is fixed at 0, so the id must stay
    // shorter than 256 bytes.
    const own = Buffer.concat([Buffer.alloc(16), bytes(0, this.#id.length), this.#id, key])
    const data = Buffer.concat([this.#facts(0x40, about), own])
    // The length of `data` must fit in one byte, because `Buffer.from` keeps just the low eight
    // bits. It is 148 here: 37 bytes from `#facts`, 34 up to the end of the id, and 77 for the
    // key.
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
    const clientDataJSON = this.#said('webauthn.create', challenge, about)
    return {
      ...this.#ids(),
      response: { clientDataJSON: text(clientDataJSON), attestationObject: text(attestationObject) },
    }
  }

  answer({ challenge }: { challenge: string }, about: Circumstances = {}): AuthenticationResponseJSON {
    const clientDataJSON = this.#said('webauthn.get', challenge, about)
    const authenticatorData = this.#facts(0, about)
    // The signature covers the device's data followed by the hash of the browser's JSON, so
    // changing either one afterwards makes it invalid.
    const signature = sign(
      'sha256',
      Buffer.concat([authenticatorData, sha256(clientDataJSON)]),
      this.#pair.privateKey,
    )
    return {
      ...this.#ids(),
      response: {
        clientDataJSON: text(clientDataJSON),
        authenticatorData: text(authenticatorData),
        signature: text(signature),
      },
    }
  }

  #ids() {
    const id = text(this.#id)
    return { id, rawId: id, type: 'public-key' as const, clientExtensionResults: {} }
  }

  #facts(more: number, { rpId = 'localhost', isOwner = true }: Circumstances): Buffer {
    // With a recognized owner the flags are 5, otherwise 1. `make` adds 0x40, which gives 0x45 or
    // 0x41.
    return Buffer.concat([sha256(rpId), bytes(more | (isOwner ? 5 : 1), 0, 0, 0, 0)])
  }

  #said(type: string, challenge: string, { origin = this.#origin }: Circumstances): string {
    return JSON.stringify({ type, challenge, origin, crossOrigin: false })
  }
}
