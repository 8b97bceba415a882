import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * Returns a proof that this end of a connection, page or core, knows the diary's access key. The proof doesn't reveal the key,
 * so another program that has taken the port while the app was closed learns nothing from it. `signedValues` are values that
 * both ends know from this connection. The first is the host, so that a proof can't be passed on to an app on another port.
 */
export function createKeyProof(
  key: string,
  end: 'page' | 'core',
  ...signedValues: readonly string[]
): string {
  return sign(key, end, ...signedValues)
}

/**
 * Returns an invitation: a temporary replacement for the access key, for a browser that doesn't have the key yet. It consists
 * of its creation time in ms and an HMAC, which anybody with the key can check.
 */
export function createBrowserInvitation(key: string, time: number): string {
  return `${time}.${sign(key, 'guest', String(time))}`
}

/**
 * Derives a key from the access key that only allows sending content to the app, not reading anything. The device stores the
 * derived key as part of the address to which it sends shared content.
 */
export const deriveShareTargetKey = (key: string): string => sign(key, 'share')

const sign = (key: string, ...signedValues: readonly string[]) =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(signedValues.join('\n'))))
