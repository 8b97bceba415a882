import { networkInterfaces } from 'node:os'

const isWifi = (name: string) => /wlan|wi-?fi|en0|wlp|wlo|wireless/i.test(name)

/** By which address others reach this device, as far as it can tell. */
export const LocalIpHelper = {
  isPrivateIp: (address: string): boolean => /^(192\.168|10|172\.(1[6-9]|2\d|3[01]))\./.test(address),

  /** The most likely one first. */
  getLocalIps(): readonly string[] {
    const found = Object.entries(networkInterfaces()).flatMap(([name, addresses = []]) =>
      addresses
        .filter(({ family, internal, address }) => {
          return family === 'IPv4' && !internal && LocalIpHelper.isPrivateIp(address)
        })
        .map(({ address }) => ({ address, isWifi: isWifi(name), score: scoreOf(address) })),
    )
    return found
      .sort((a, b) => b.score - a.score || Number(b.isWifi) - Number(a.isWifi))
      .map(({ address }) => address)
  },

  getPreferredLocalIp: (): string | null => LocalIpHelper.getLocalIps()[0] ?? null,
}

/** The likelihood that others come by an address. Networks at home begin with 192.168; routers and bridges end with 1. */
function scoreOf(address: string): number {
  const base = address.startsWith('192.168.') ? 50 : address.startsWith('10.') ? 30 : 20
  const last = Number(address.split('.')[3])
  return base - (last === 1 ? 10 : 0) - (last === 255 ? 20 : 0) + (last < 100 ? 5 : 0)
}
