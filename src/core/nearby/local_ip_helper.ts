import { getOwnAddresses } from './own_addresses.ts'

const isWifi = (name: string) => /wlan|wi-?fi|en0|wlp|wlo|wireless/i.test(name)

/** Guesses the address at which other devices can reach this one. */
export const LocalIpHelper = {
  isPrivateIp: (address: string): boolean => /^(192\.168|10|172\.(1[6-9]|2\d|3[01]))\./.test(address),

  /** Returns the private IP addresses of this device. The one at which others can most likely reach it comes first. */
  async getLocalIps(): Promise<readonly string[]> {
    return (await getOwnAddresses())
      .filter(({ address }) => LocalIpHelper.isPrivateIp(address))
      .map(({ name, address }) => ({ address, isWifi: isWifi(name), score: rateAddress(address) }))
      .sort((a, b) => b.score - a.score || Number(b.isWifi) - Number(a.isWifi))
      .map(({ address }) => address)
  },

  getPreferredLocalIp: async (): Promise<string | null> => (await LocalIpHelper.getLocalIps())[0] ?? null,
}

/**
 * Rates how likely other devices can reach this one at an address. Home networks usually begin with 192.168. Addresses of
 * routers and network bridges usually end with 1.
 */
function rateAddress(address: string): number {
  const base = address.startsWith('192.168.') ? 50 : address.startsWith('10.') ? 30 : 20
  const last = Number(address.split('.')[3])
  return base - (last === 1 ? 10 : 0) - (last === 255 ? 20 : 0) + (last < 100 ? 5 : 0)
}
