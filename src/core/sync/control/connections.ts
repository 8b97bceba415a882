import { networkInterfaces } from 'node:os'

type Connection = 'wifi' | 'mobile' | 'ethernet'

/** The kinds of network that this device is in, by what systems call them. */
export function connections(): ReadonlySet<Connection> {
  const names = Object.entries(networkInterfaces()).flatMap(([name, addresses]) =>
    addresses?.some(({ internal }) => !internal) ? [name] : [],
  )
  return new Set(names.map(kindOf))
}

function kindOf(name: string): Connection {
  if (/^wl|^ath|wi-?fi/i.test(name)) return 'wifi'
  return /^ww|^ppp|^rmnet|^ccmni|cellular/i.test(name) ? 'mobile' : 'ethernet'
}

/** A server on the device itself needs no network. */
export function isOnThisDevice(address: string): boolean {
  const host = URL.canParse(address) ? new URL(address).hostname : ''
  return host === 'localhost' || host === '[::1]' || host.startsWith('127.')
}
