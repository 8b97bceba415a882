import { networkInterfaces } from 'node:os'

type Connection = 'wifi' | 'mobile' | 'ethernet'

/** Returns the kinds of network that this device is connected to. Guesses them from the names of the network interfaces. */
export function getNetworkTypes(): ReadonlySet<Connection> {
  const interfacesByName = listInterfaces()
  // Android doesn't let programs list the network interfaces. Assume a connection: only a request can show whether there is
  // one.
  if (!interfacesByName) return new Set(['ethernet'])
  const names = Object.entries(interfacesByName).flatMap(([name, addresses]) => {
    const isConnected = addresses?.some(({ internal, address }) => !internal && !isLinkLocal(address))
    return isConnected && !virtualInterface.test(name) ? [name] : []
  })
  return new Set(names.map(kindOf))
}

function listInterfaces(): ReturnType<typeof networkInterfaces> | undefined {
  try {
    return networkInterfaces()
  } catch {
    return undefined
  }
}

/** Matches the names of VPN tunnels and virtual network interfaces. They exist even when the device is offline. */
const virtualInterface =
  /^(utun|tun|wg|tailscale|zt|ipsec|docker|br-|veth|virbr|vmnet|vboxnet|awdl|llw|bridge)|^vEthernet|VirtualBox|VMware/

/** Whether a network address is link-local. A device assigns such an address to itself when no router assigns one. */
const isLinkLocal = (address: string) => /^(169\.254\.|fe[89ab])/i.test(address)

function kindOf(name: string): Connection {
  if (/^wl|^ath|wi-?fi/i.test(name)) return 'wifi'
  return /^ww|^ppp|^rmnet|^ccmni|cellular/i.test(name) ? 'mobile' : 'ethernet'
}

/** Whether a URL points to this device. A server on this device can be reached without a network. */
export function isLoopbackUrl(address: string): boolean {
  const host = URL.canParse(address) ? new URL(address).hostname : ''
  return host === 'localhost' || host === '[::1]' || host.startsWith('127.')
}
