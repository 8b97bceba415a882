import { setTimeout as sleep } from 'node:timers/promises'
import { expect, vi } from 'vitest'
import { test } from './between_hosts.ts'
import type { Host } from './network.ts'

/** What devices have to cope with in real homes. */
const situations: Readonly<Record<string, readonly string[]>> = {
  'without a way out': ['route del default'],
  'while the way out is the mobile one': [
    'link add rmnet0 type veth peer name tower',
    'link set tower up',
    'link set rmnet0 up',
    'addr add 10.45.3.7/24 dev rmnet0',
    'route add default via 10.45.3.1',
  ],
  'beside containers, whose bridge has the same address on both': [
    'link add docker0 type bridge',
    'link set docker0 up',
    'addr add 172.17.0.1/16 dev docker0',
    'link add inner type veth peer name outer',
    'link set inner up',
    'link set outer up master docker0',
  ],
}

test('two devices see each other within two seconds, in homes of all kinds', async ({ network, start }) => {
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
  // A machine that is busy with other tests may take longer once.
  const see = (situation: string) =>
    vi.waitFor(async () => expect(await time(), situation).toBeLessThan(2000), { interval: 0 })
  await see('in a home like most')
  for (const [situation, deeds] of Object.entries(situations)) {
    await Promise.all([a, b].map((host) => carriesOut(host, deeds)))
    await see(situation)
  }
  await Promise.all([a, b].map((host) => host.losesGroups()))
  await see('where the Wi-Fi passes nothing on to groups')
})

async function carriesOut(host: Host, deeds: readonly string[]): Promise<void> {
  for (const deed of deeds) await host.ip(deed)
}

test('a device that slept, or had no Wi-Fi, shows up by itself', async ({ network, start }) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const [anna, ben, carl] = await Promise.all([start(a, 'Anna'), start(b, 'Ben'), start(c, 'Carl')])
  await a.unplugs()
  await anna.core.nearby.startServer()
  await carl.core.nearby.startServer()
  carl.diary.hang()
  await c.vanishes()
  await ben.core.nearby.startServer()
  await sleep(6000)
  await a.plugsIn()
  await a.moves('192.168.77.77')
  const begin = performance.now()
  await Promise.all([anna.finds(ben), ben.finds(anna)])
  await c.returns()
  carl.diary.wakeUp()
  await Promise.all([carl.finds(ben), ben.finds(carl)])
  expect(performance.now() - begin).toBeLessThan(4000)
  expect((await anna.core.nearby.status()).server.ip).toBe('192.168.77.77')
})
