import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, vi } from 'vitest'
import { lanSyncTexts } from '#common/texts/table/lan_sync.ts'
import { unarchive } from '#core/files/unarchive.ts'
import { KeyExchange } from '#core/nearby/key_exchange.ts'
import { PairedDevice } from '#core/nearby/paired_device.ts'
import { archivePassword } from '../../services.json'
import type { Device } from './device.ts'
import { test } from './multi_device.ts'
import type { NamespaceHost } from './namespace_network.ts'

/** Sends an HTTP request from a program on that host, which isn't the diary, and returns the status. */
async function requestStatus(host: NamespaceHost, address: string, options: object = {}): Promise<string> {
  const question = `fetch('http://${address}',${JSON.stringify(options)}).then(({status})=>console.log(status))`
  return (await host.run([process.execPath, '-e', question])).trim()
}

/** Sends an HTTP request from a program on that host, which isn't the diary, and returns the body of the response. */
async function requestBody(host: NamespaceHost, address: string, options: object = {}): Promise<Buffer> {
  const question = `fetch('http://${address}',${JSON.stringify(options)}).then(async(answer)=>console.log(Buffer.from(await answer.arrayBuffer()).toString('base64')))`
  return Buffer.from(await host.run([process.execPath, '-e', question]), 'base64')
}

/** Returns the request with which a device asks for pairing. */
function pairingRequest(alias: string, about: Readonly<Record<string, unknown>> = {}) {
  const deviceInfo = { deviceModel: null, deviceType: 'mobile' }
  const lastSeen = '2027-01-01T12:00:00.000'
  const pairingDevice = { ip: '192.168.77.1', alias, fingerprint: alias, deviceInfo, lastSeen }
  const requestId = `REQ_1_000${Number(about.isReversePairing ?? false)}`
  const defaults = { pairingDevice, requestId, isReversePairing: false, timestamp: lastSeen }
  const body = JSON.stringify({ ...defaults, ...about })
  return { method: 'POST', body }
}

async function pullAndReadLog({ core }: Device): Promise<string> {
  expect(await core.nearby.startLocalNetworkSync('pull')).toBeNull()
  return (await core.sync.log()).text
}

test('only the paired device has access, whatever addresses it and others have', async ({
  network,
  start,
}) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([start(a, 'Anna'), start(b, 'Ben')])
  const url = `${a.address}:45999/files`
  await ben.pairsWith(anna)
  expect(await pullAndReadLog(ben)).toContain('✅')
  expect(await requestStatus(c, url)).toBe('403')

  const { address } = b
  await b.changesAddress('192.168.77.99')
  expect(await pullAndReadLog(ben)).toContain('✅')
  await c.changesAddress(address)
  expect(await requestStatus(c, url)).toBe('403')
  await a.changesAddress('192.168.77.88')
  expect(await pullAndReadLog(ben)).toContain('✅')

  await anna.core.nearby.stopServer()
  expect(await pullAndReadLog(ben)).not.toContain('✅')
})

test('another device cannot take over a pairing request that is waiting for its answer', async ({
  network,
  start,
}) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const anna = await start(a, 'Anna')
  await anna.core.nearby.startServer()
  const url = `${a.address}:45999`
  expect(await requestStatus(b, `${url}/pairing/request`, pairingRequest('Ben'))).toBe('200')
  expect(await requestStatus(c, `${url}/pairing/request`, pairingRequest('Carl'))).toBe('400')
  expect(
    await requestStatus(c, `${url}/pairing/request`, pairingRequest('Carl', { isReversePairing: true })),
  ).toBe('200')
  const { requestId, name, ip } = await anna.waitsFor(({ requests }) => requests[0])
  expect([name, ip]).toEqual(['Ben', b.address])
  expect(await requestStatus(b, `${url}/files`)).toBe('403')
  await anna.core.nearby.handlePairing(requestId, true)
  expect((await anna.core.nearby.status()).pairing).toMatchObject({ step: 'succeeded', pairingDevice: 'Ben' })
  expect(await requestStatus(c, `${url}/files`)).toBe('403')
  // A device that has sent no key is recognized by its IP address.
  expect(await requestStatus(b, `${url}/files`)).toBe('200')
  const outside = encodeURIComponent(encodeURIComponent('/etc/hostname'))
  expect(await requestStatus(b, `${url}/download?filePath=${outside}`)).toBe('404')

  // Don't wait for this call. It locks the diary, and the core answers it only after the diary has been unlocked.
  void anna.core.lock.setCode('1234').catch(() => {})
  await vi.waitUntil(async () => (await anna.core.lock.state()).isLocked)
  expect(await requestStatus(c, `${url}/pairing/request`, pairingRequest('Dora'))).toBe('403')
})

test('two devices that request pairing at the same moment show the same number', async ({
  network,
  start,
}) => {
  const [a, b] = [await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([start(a, 'Anna'), start(b, 'Ben')])
  await Promise.all([anna, ben].map(({ core }) => core.nearby.startServer()))
  await Promise.all([anna.finds(ben), ben.finds(anna)])
  // Both pairing requests must be sent before one of them arrives.
  await b.stopsTraffic()
  await anna.core.nearby.requestDevicePairing(b.address)
  await ben.core.nearby.requestDevicePairing(a.address)
  await b.restoresTraffic()
  const [asking, asked] = await vi.waitUntil(async () => {
    const [ofAnna, ofBen] = await Promise.all([anna, ben].map(({ core }) => core.nearby.status()))
    if (ofAnna?.requests[0]) return [ben, anna]
    return ofBen?.requests[0] && [anna, ben]
  })
  const { requestId, digits } = await asked.waitsFor(({ requests }) => requests[0])
  await asking.waitsFor(({ pairing }) => pairing.digits === digits)
  await asking.core.nearby.confirmPairing(digits ?? '')
  await asked.core.nearby.handlePairing(requestId, true)
  await asking.waitsFor(({ pairing }) => pairing.step === 'succeeded')
  expect((await asking.core.nearby.status()).requests).toEqual([])
  expect(await pullAndReadLog(asked)).toContain('✅')
})

test('a device that accepted first asks to confirm the digits on the other one, and syncs after that', async ({
  network,
  start,
}) => {
  const [a, b] = [await network.join(), await network.join()]
  const [anna, ben] = await Promise.all([start(a, 'Anna'), start(b, 'Ben')])
  await Promise.all([anna, ben].map(({ core }) => core.nearby.startServer()))
  await ben.finds(anna)
  await ben.core.nearby.requestDevicePairing(a.address)
  const { requestId, digits } = await anna.waitsFor(({ requests }) => requests[0])
  await anna.core.nearby.handlePairing(requestId, true)
  const answer = await anna.core.nearby.startLocalNetworkSync('push')
  expect(Object.values(lanSyncTexts.confirmDigitsThere)).toContain(answer)
  await ben.core.nearby.confirmPairing(digits ?? '')
  await anna.waitsFor(({ pairing }) => pairing.step === 'succeeded' && pairing.digits === null)
  expect(await anna.core.nearby.startLocalNetworkSync('push')).toBeNull()
})

/**
 * Pairs a program on that host with a device: the program sends the requests of a pairing itself. Returns the pairing as the
 * program sees it.
 */
async function pairProgram(
  host: NamespaceHost,
  { core, host: { address } }: Device,
  keyExchange: KeyExchange,
  requestId: string,
): Promise<PairedDevice> {
  const url = `${address}:45999`
  const request = pairingRequest('Ben', { token: keyExchange.publicKey, comparesDigits: true, requestId })
  await requestBody(host, `${url}/pairing/request`, request)
  const statusUrl = `${url}/pairing/status/${requestId}?nonce=any`
  const { token } = JSON.parse(`${await requestBody(host, statusUrl)}`)
  await core.nearby.handlePairing(requestId, true)
  const { fingerprint: deviceId } = JSON.parse(`${await requestBody(host, `${url}/ping`)}`)
  const device = { name: 'Anna', ip: address, port: 45_999, deviceId }
  return new PairedDevice(device, { alias: 'Ben', fingerprint: 'Ben' }, keyExchange.secretWith(token))
}

test('an eavesdropper can neither decrypt nor repeat a transfer', async ({ network, start }) => {
  const [a, b, c] = [await network.join(), await network.join(), await network.join()]
  const anna = await start(a, 'Anna')
  await anna.core.nearby.startServer()
  const keyExchange = new KeyExchange()
  const peer = await pairProgram(b, anna, keyExchange, 'REQ_1_0001')

  const path = '/download?filePath=database.zip'
  const request = { headers: peer.headers('GET', path) }
  const { home } = anna.diary
  const snapshot = join(home, 'heard.zip')
  await writeFile(snapshot, await requestBody(b, `${a.address}:45999${path}`, request))
  await expect(unarchive(snapshot, join(home, 'heard'), archivePassword)).rejects.toThrow('password')
  await unarchive(snapshot, join(home, 'heard'), peer.password)

  expect(await requestStatus(c, `${a.address}:45999${path}`, request)).toBe('403')
  await anna.core.nearby.clearPairing()
  await pairProgram(b, anna, keyExchange, 'REQ_1_0002')
  expect(await requestStatus(c, `${a.address}:45999${path}`, request)).toBe('403')
})
