import { test as base } from 'vitest'
import { Device } from './device.ts'
import { type NamespaceHost, NamespaceNetwork } from './namespace_network.ts'
import { noNetworksReason } from './network_namespace.ts'

interface Fixtures {
  readonly network: NamespaceNetwork
  /** Starts a diary on a host of the virtual network. It is empty unless `home` is given. */
  readonly start: (host: NamespaceHost, name: string, home?: string) => Promise<Device>
}

/** A test with a virtual network of its own. On machines that don't allow one it is skipped, with the reason. */
export const test = base.extend<Fixtures>({
  network: async ({ skip }, use) => {
    if (noNetworksReason) skip(noNetworksReason)
    const network = await NamespaceNetwork.start()
    await use(network)
    network.end()
  },
  start: async ({ network: _ }, use) => {
    const devices: Device[] = []
    await use(async (host, name, home) => {
      const device = await Device.on(host, name, home)
      devices.push(device)
      return device
    })
    await Promise.all(devices.map(({ diary }) => diary.remove()))
  },
})
