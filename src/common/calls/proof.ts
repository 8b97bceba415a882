import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * Returns a proof that this end of a connection knows the diary's key, without revealing the key. Another program that has
 * taken the port while the app was closed learns nothing from it. `said` contains the values that both ends know from this
 * connection, with the host first: so a proof can't be passed on to an app on another port.
 */
export function proofOf(key: string, end: 'page' | 'core', ...said: readonly string[]): string {
  return sealed(key, end, ...said)
}

/**
 * Returns a temporary replacement for the key, for a browser that doesn't have the key yet. It consists of its creation time in
 * ms and an HMAC, which anybody with the key can check.
 */
export function invitationOf(key: string, time: number): string {
  return `${time}.${sealed(key, 'guest', String(time))}`
}

/**
 * Returns a key that only allows sending content to the app, not reading anything. The device stores it as part of the address
 * to which it sends shared content.
 */
export const sharingKeyOf = (key: string): string => sealed(key, 'share')

const sealed = (key: string, ...said: readonly string[]) =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(said.join('\n'))))
