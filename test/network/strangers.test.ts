import { expect, vi } from 'vitest'
import { test } from './between_hosts.ts'
import type { Device } from './device.ts'
import type { Host } from './network.ts'

/** What any program on that host gets to hear. */
async function hears(host: Host, address: string, options: object = {}): Promise<string> {
  const question = `fetch('http://${address}',${JSON.stringify(options)}).then(({status})=>console.log(status))`
  return (await host.run([process.execPath, '-e', question])).trim()
}

async function pulls({ core }: Device): Promise<string> {
  expect(await core.nearby.startLocalNetworkSync('pull')).toBeNull()
  return (await core.sync.log()).text
}

test('only the paired device comes in, whatever address it or others take', async ({ network, start }) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([start(a, 'Anna'), start(b, 'Ben')])
  const door = `${a.address}:45999/files`
  await ben.pairsWith(anna)
  expect(await pulls(ben)).toContain('✅')
  expect(await hears(c, door)).toBe('403')

  const { address } = b
  await b.moves('192.168.77.99')
  expect(await pulls(ben)).toContain('✅')
  await c.moves(address)
  expect(await hears(c, door)).toBe('403')

  await anna.core.nearby.stopServer()
  expect(await pulls(ben)).not.toContain('✅')
})

test('nobody takes the place of a device whose person is being answered', async ({ network, start }) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const anna = await start(a, 'Anna')
  await anna.core.nearby.startServer()
  const request = (alias: string, isReversePairing = false) => {
    const deviceInfo = { deviceModel: null, deviceType: 'mobile' }
    const lastSeen = '2027-01-01T12:00:00.000'
    const pairingDevice = { ip: a.address, alias, fingerprint: alias, deviceInfo, lastSeen }
    const requestId = `REQ_1_000${Number(isReversePairing)}`
    const body = JSON.stringify({ pairingDevice, requestId, isReversePairing, timestamp: lastSeen })
    return { method: 'POST', body }
  }
  const door = `${a.address}:45999`
  expect(await hears(b, `${door}/pairing/request`, request('Ben'))).toBe('200')
  expect(await hears(c, `${door}/pairing/request`, request('Carl'))).toBe('400')
  expect(await hears(c, `${door}/pairing/request`, request('Carl', true))).toBe('200')
  const { requestId, name, ip } = await anna.shows(({ requests }) => requests[0])
  expect([name, ip]).toEqual(['Ben', b.address])
  expect(await hears(b, `${door}/files`)).toBe('403')
  await anna.core.nearby.handlePairing(requestId, true)
  expect((await anna.core.nearby.status()).pairing).toMatchObject({ step: 'succeeded', pairingDevice: 'Ben' })
  expect(await hears(c, `${door}/files`)).toBe('403')
  // A device that sends no key is known by its address.
  expect(await hears(b, `${door}/files`)).toBe('200')
  const outside = encodeURIComponent(encodeURIComponent('/etc/hostname'))
  expect(await hears(b, `${door}/download?filePath=${outside}`)).toBe('404')

  // Answered when somebody opens the diary again.
  void anna.core.lock.setCode('1234').catch(() => {})
  await vi.waitUntil(async () => (await anna.core.lock.state()).isLocked)
  expect(await hears(c, `${door}/pairing/request`, request('Dora'))).toBe('403')
})
