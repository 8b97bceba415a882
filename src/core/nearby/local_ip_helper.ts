import { ownAddresses } from './own_addresses.ts'

const isWifi = (name: string) => /wlan|wi-?fi|en0|wlp|wlo|wireless/i.test(name)

/** By which address others reach this device, as far as it can tell. */
export const LocalIpHelper = {
  isPrivateIp: (address: string): boolean => /^(192\.168|10|172\.(1[6-9]|2\d|3[01]))\./.test(address),

  /** The most likely one first. */
  async getLocalIps(): Promise<readonly string[]> {
    return (await ownAddresses())
      .filter(({ address }) => LocalIpHelper.isPrivateIp(address))
      .map(({ name, address }) => ({ address, isWifi: isWifi(name), score: scoreOf(address) }))
      .sort((a, b) => b.score - a.score || Number(b.isWifi) - Number(a.isWifi))
      .map(({ address }) => address)
  },

  getPreferredLocalIp: async (): Promise<string | null> => (await LocalIpHelper.getLocalIps())[0] ?? null,
}

/** The likelihood that others come by an address. Networks at home begin with 192.168; routers and bridges end with 1. */
function scoreOf(address: string): number {
  const base = address.startsWith('192.168.') ? 50 : address.startsWith('10.') ? 30 : 20
  const last = Number(address.split('.')[3])
  return base - (last === 1 ? 10 : 0) - (last === 255 ? 20 : 0) + (last < 100 ? 5 : 0)
}
