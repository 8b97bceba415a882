import { createHash, createHmac } from 'node:crypto'

interface Exchange {
  readonly secret: Buffer
  /** Public key of the device that asks for the pairing. */
  readonly askingKey: string
  readonly askedKey: string
  /** Random text from the device that asks for the pairing. */
  readonly nonce: string
}

/**
 * Detects an attacker between two devices that are being paired. Both users compare six digits, like for pairing Bluetooth
 * devices. The attacker would have a different secret with each device, so the digits would differ.
 *
 * The order of the messages matters. The asked device first sends only the hash of its public key, then the asking device sends
 * its nonce, and only then the asked device sends the key itself. So all values are fixed before anybody can calculate the
 * digits, and an attacker can't try keys until the digits match.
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
