import { createHmac, createPublicKey, diffieHellman, generateKeyPairSync, randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { isSameSecret } from '#core/server/is_same_secret.ts'

/**
 * Diffie-Hellman key exchange (X25519). Two devices exchange their public keys openly and get a shared secret that others who
 * read these messages can't calculate.
 */
export class KeyExchange {
  readonly #own = generateKeyPairSync('x25519')

  get publicKey(): string {
    return this.#own.publicKey.export({ format: 'jwk' }).x ?? ''
  }

  secretWith(otherKey: string): Buffer {
    try {
      const publicKey = createPublicKey({ key: { kty: 'OKP', crv: 'X25519', x: otherKey }, format: 'jwk' })
      return diffieHellman({ privateKey: this.#own.privateKey, publicKey })
    } catch {
      // The other device's key is invalid. Return a secret that no other device has, so that no signature is ever valid.
      return randomBytes(32)
    }
  }
}

interface Participants {
  readonly secret: Buffer
  /**
   * Random ids (fingerprints) of both devices. They are part of each signature, so that a request can't be sent back to its
   * sender.
   */
  readonly own: string
  readonly other: string
}

/**
 * Signs requests, so that the other device knows who sends them. Each signature is accepted only once, so a recorded request
 * can't be repeated.
 */
export class RequestSigner {
  readonly #participants: Participants
  /** Random ids of the requests that were already accepted from the other device. */
  readonly #usedNonces = new Set<string>()

  constructor(participants: Participants) {
    this.#participants = participants
  }

  sign(method: string, path: string): { readonly authorization: string } {
    const nonce = randomBytes(12).toString('base64url')
    return { authorization: `${nonce} ${this.#createHmac(this.#participants.own, method, path, nonce)}` }
  }

  isValidOn({ method = '', url = '', headers }: IncomingMessage): boolean {
    const [nonce = '', hmac] = headers.authorization?.split(' ') ?? []
    if (
      this.#usedNonces.has(nonce) ||
      !isSameSecret(hmac, this.#createHmac(this.#participants.other, method, url, nonce))
    )
      return false
    this.#usedNonces.add(nonce)
    return true
  }

  #createHmac(...parts: readonly string[]): string {
    return createHmac('sha256', this.#participants.secret).update(parts.join('\n')).digest('base64url')
  }
}
