import { createHmac, createPublicKey, diffieHellman, generateKeyPairSync, randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import { isSameSecret } from '#core/server/is_same_secret.ts'

/**
 * Diffie-Hellman key exchange (X25519). Two devices exchange their public keys openly and get a shared secret that nobody else
 * in the network can know.
 */
export class KeyExchange {
  readonly #own = generateKeyPairSync('x25519')

  get text(): string {
    return this.#own.publicKey.export({ format: 'jwk' }).x ?? ''
  }

  secretWith(half: string): Buffer {
    try {
      const publicKey = createPublicKey({ key: { kty: 'OKP', crv: 'X25519', x: half }, format: 'jwk' })
      return diffieHellman({ privateKey: this.#own.privateKey, publicKey })
    } catch {
      // With an invalid key, return a secret that no other device has.
      return randomBytes(32)
    }
  }
}

interface Ends {
  readonly secret: Buffer
  /** Fingerprints of both devices. They are part of each signature, so that a request can't be sent back to its sender. */
  readonly own: string
  readonly other: string
}

/**
 * Signs requests, so that the other device knows who sends them. Each signature is accepted only once, so a recorded request
 * can't be repeated.
 */
export class Signature {
  readonly #ends: Ends
  readonly #used: Set<string>

  constructor(ends: Ends, used = new Set<string>()) {
    this.#ends = ends
    this.#used = used
  }

  sign(method: string, path: string): { readonly authorization: string } {
    const once = randomBytes(12).toString('base64url')
    return { authorization: `${once} ${this.#seal(this.#ends.own, method, path, once)}` }
  }

  isOn({ method = '', url = '', headers }: IncomingMessage): boolean {
    const [once = '', seal] = headers.authorization?.split(' ') ?? []
    if (this.#used.has(once) || !isSameSecret(seal, this.#seal(this.#ends.other, method, url, once)))
      return false
    this.#used.add(once)
    return true
  }

  #seal(...said: readonly string[]): string {
    return createHmac('sha256', this.#ends.secret).update(said.join('\n')).digest('base64url')
  }
}
