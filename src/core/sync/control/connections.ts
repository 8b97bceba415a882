import { networkInterfaces } from 'node:os'

type Connection = 'wifi' | 'mobile' | 'ethernet'

/** The kinds of network that this device is in, by what systems call them. */
export function connections(): ReadonlySet<Connection> {
  const found = interfaces()
  // Android tells no program about them. Then only a try can show whether there is one.
  if (!found) return new Set(['ethernet'])
  const names = Object.entries(found).flatMap(([name, addresses]) => {
    const isIn = addresses?.some(({ internal, address }) => !internal && !isSelfGiven(address))
    return isIn && !leadsNowhere.test(name) ? [name] : []
  })
  return new Set(names.map(kindOf))
}

function interfaces(): ReturnType<typeof networkInterfaces> | undefined {
  try {
    return networkInterfaces()
  } catch {
    return undefined
  }
}

/** Tunnels and the insides of this device are there offline, too. */
const leadsNowhere =
  /^(utun|tun|wg|tailscale|zt|ipsec|docker|br-|veth|virbr|vmnet|vboxnet|awdl|llw|bridge)|^vEthernet|VirtualBox|VMware/

/** Such an address a device gives itself where nobody else gives it one. */
const isSelfGiven = (address: string) => /^(169\.254\.|fe[89ab])/i.test(address)

function kindOf(name: string): Connection {
  if (/^wl|^ath|wi-?fi/i.test(name)) return 'wifi'
  return /^ww|^ppp|^rmnet|^ccmni|cellular/i.test(name) ? 'mobile' : 'ethernet'
}

/** A server on the device itself needs no network. */
export function isOnThisDevice(address: string): boolean {
  const host = URL.canParse(address) ? new URL(address).hostname : ''
  return host === 'localhost' || host === '[::1]' || host.startsWith('127.')
}
