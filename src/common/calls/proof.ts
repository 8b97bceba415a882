import { hmac } from '@noble/hashes/hmac.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/**
 * Shows the other end of a line that this end knows the diary's key, without saying it: whoever took the port while
 * the diary was off learns nothing. `said` is what both have heard on this line, the host first, so that nobody can
 * pass a proof on to the diary on another port.
 */
export function proofOf(key: string, end: 'page' | 'core', ...said: readonly string[]): string {
  return sealed(key, end, ...said)
}

/**
 * What stands for the key until a browser has that itself: it begins with the time at which it was made, in
 * milliseconds, and whoever knows the key can tell whether it is true.
 */
export function invitationOf(key: string, time: number): string {
  return `${time}.${sealed(key, 'guest', String(time))}`
}

/**
 * Lets whoever has it put something into the diary, and read nothing. The device keeps it, with the address to which it
 * sends what is shared.
 */
export const sharingKeyOf = (key: string): string => sealed(key, 'share')

const sealed = (key: string, ...said: readonly string[]) =>
  bytesToHex(hmac(sha256, utf8ToBytes(key), utf8ToBytes(said.join('\n'))))
