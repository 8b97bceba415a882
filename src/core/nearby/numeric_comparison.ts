import { createHash, createHmac } from 'node:crypto'

interface Exchange {
  readonly secret: Buffer
  /** Public key of the device that asks for the pairing. */
  readonly askingKey: string
  readonly askedKey: string
  /** Random text of the asking device. */
  readonly nonce: string
}

/**
 * Two people compare six digits, as when they pair Bluetooth devices: somebody who stands between the devices shares another
 * secret with each, and they show different digits.
 *
 * The asked device sends the hash of its key first, the asking one then its nonce, and only after that the key is told. So
 * nobody knows the digits before all that makes them is fixed, and nobody can try keys until both sides match.
 */
export const NumericComparison = {
  commitmentTo: (key: string): string => createHash('sha256').update(key).digest('base64url'),

  digits({ secret, askingKey, askedKey, nonce }: Exchange): string {
    const hash = createHmac('sha256', secret)
      .update(JSON.stringify([askingKey, askedKey, nonce]))
      .digest()
    return String(hash.readUInt32BE() % 1_000_000).padStart(6, '0')
  },
}
