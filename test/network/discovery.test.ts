import { setTimeout as sleep } from 'node:timers/promises'
import { expect, vi } from 'vitest'
import { test } from './multi_device.ts'
import type { NamespaceHost } from './namespace_network.ts'

/** Network configurations that occur in real homes, as commands for `ip`. */
const networks: Readonly<Record<string, readonly string[]>> = {
  'without a default route': ['route del default'],
  'with a default route through the mobile network': [
    'link add rmnet0 type veth peer name tower',
    'link set tower up',
    'link set rmnet0 up',
    'addr add 10.45.3.7/24 dev rmnet0',
    'route add default via 10.45.3.1',
  ],
  'with a container bridge that has the same address on both devices': [
    'link add docker0 type bridge',
    'link set docker0 up',
    'addr add 172.17.0.1/16 dev docker0',
    'link add inner type veth peer name outer',
    'link set inner up',
    'link set outer up master docker0',
  ],
}

test('two devices find each other within two seconds in all kinds of home networks', async ({
  network,
  start,
}) => {
  const [a, b] = [await network.join(), await network.join('192.168.77.254')]
  const [anna, ben] = await Promise.all([start(a, 'Anna'), start(b, 'Ben')])
  const time = async () => {
    const begin = performance.now()
    await Promise.all([anna, ben].map(({ core }) => core.nearby.startServer()))
    await Promise.all([anna.finds(ben), ben.finds(anna)])
    const passed = performance.now() - begin
    await Promise.all([anna, ben].map(({ core }) => core.nearby.stopServer()))
    return passed
  }
  // Try again if the devices don't find each other fast enough. On a machine that is busy with other tests, this may take
  // longer.
  const expectFastDiscovery = (situation: string) =>
    vi.waitFor(async () => expect(await time(), situation).toBeLessThan(2000), { interval: 0 })
  await expectFastDiscovery('in an ordinary home')
  for (const [situation, commands] of Object.entries(networks)) {
    await Promise.all([a, b].map((host) => runCommands(host, commands)))
    await expectFastDiscovery(situation)
  }
  await Promise.all([a, b].map((host) => host.stopsMulticast()))
  await expectFastDiscovery('in a Wi-Fi without multicast')
})

async function runCommands(host: NamespaceHost, commands: readonly string[]): Promise<void> {
  for (const command of commands) await host.ip(command)
}

test('a device that was asleep or had no Wi-Fi is found again by itself', async ({ network, start }) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const [anna, ben, carl] = await Promise.all([start(a, 'Anna'), start(b, 'Ben'), start(c, 'Carl')])
  await a.disconnects()
  await anna.core.nearby.startServer()
  await carl.core.nearby.startServer()
  carl.diary.hang()
  await c.stopsTraffic()
  await ben.core.nearby.startServer()
  await sleep(6000)
  await a.connects()
  await a.changesAddress('192.168.77.77')
  const begin = performance.now()
  await Promise.all([anna.finds(ben), ben.finds(anna)])
  await c.restoresTraffic()
  carl.diary.wakeUp()
  await Promise.all([carl.finds(ben), ben.finds(carl)])
  expect(performance.now() - begin).toBeLessThan(4000)
  expect((await anna.core.nearby.status()).server.ip).toBe('192.168.77.77')
})
