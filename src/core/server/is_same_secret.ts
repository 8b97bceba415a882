import { timingSafeEqual } from 'node:crypto'

/** Takes as long for a wrong secret as for the right one, whatever the two have in common. */
export function isSameSecret(given: unknown, wanted: string): boolean {
  const [a, b] = [Buffer.from(String(given)), Buffer.from(wanted)]
  return a.length === b.length && timingSafeEqual(a, b)
}
