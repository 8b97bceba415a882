import { timingSafeEqual } from 'node:crypto'

/** Compares in constant time, so that the duration doesn't reveal how much of a guessed secret is right. */
export function isSameSecret(given: unknown, wanted: string): boolean {
  const [a, b] = [Buffer.from(String(given)), Buffer.from(wanted)]
  return a.length === b.length && timingSafeEqual(a, b)
}
