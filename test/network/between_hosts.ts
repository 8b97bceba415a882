import { test as base } from 'vitest'
import { Device } from './device.ts'
import { noNetworks } from './namespaces.ts'
import { type Host, Network } from './network.ts'

interface Hands {
  readonly network: Network
  /** Puts a device on a host, with an empty diary unless a folder is named. */
  readonly start: (host: Host, name: string, home?: string) => Promise<Device>
}

/** A test with a network of its own. Where the machine lets nobody have one it is skipped, and says why. */
export const test = base.extend<Hands>({
  network: async ({ skip }, use) => {
    if (noNetworks) skip(noNetworks)
    const network = await Network.start()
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
