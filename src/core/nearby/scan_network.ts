import { tryParseJson } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { DiscoveryProtocol, httpPort, type Self } from './discovery_messages.ts'
import { getOwnAddresses } from './own_addresses.ts'
import { requestPeer } from './request_peer.ts'

const hosts = Array.from({ length: 254 }, (_, index) => index + 1)

/**
 * Sends a request to every address in the network, because some networks don't forward broadcasts. Devices that respond also
 * learn about this device. All requests are sent at once, since each unused address takes two seconds.
 */
export async function scanNetwork(self: Self, found: (device: NetworkDevice) => void): Promise<void> {
  const own = (await getOwnAddresses()).map(({ address }) => address)
  const prefixes = new Set(own.map((address) => address.replace(/\d+$/, '')))
  const addresses = [...prefixes].flatMap((prefix) => hosts.map((host) => prefix + host))
  const body = JSON.stringify(DiscoveryProtocol.createRegisterRequest(self))
  const probe = async (ip: string) => {
    const url = `http://${ip}:${httpPort}/api/localsend/v2/register`
    const answer = await requestPeer(url, { body, timeout: 2000 }).catch(() => undefined)
    if (answer?.status !== 200) return
    const device = DiscoveryProtocol.parseDiscoveryMessage(tryParseJson(answer.text), ip)
    if (device) found(device)
  }
  await Promise.all(addresses.filter((ip) => !own.includes(ip)).map(probe))
}
