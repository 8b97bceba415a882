import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test, vi } from 'vitest'
import { S } from '#common/texts/s.ts'
import { aMinute, anHour } from '#common/time/durations.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { BroadcastSocket } from './broadcast_socket.ts'
import { handleRequest } from './http_request_handler.ts'
import { KeyExchange } from './key_exchange.ts'
import { LocalNetworkManager } from './local_network_manager.ts'
import { LocalNetworkServer } from './local_network_server.ts'
import { NetworkDiscovery } from './network_discovery.ts'
import { requestPeer } from './request_peer.ts'

/** Starts an HTTP server that answers as the device of this manager, and returns its port. */
async function startHandler(manager: LocalNetworkManager): Promise<number> {
  const server = createServer((request, response) => void handleRequest(request, response, manager))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  return (server.address() as AddressInfo).port
}

/** Replaces all network functions, so that a device can start its server without using the network. */
function mockNetwork(): void {
  vi.spyOn(LocalNetworkServer.prototype, 'start').mockResolvedValue()
  vi.spyOn(BroadcastSocket.prototype, 'listen').mockResolvedValue()
  vi.spyOn(NetworkDiscovery.prototype, 'startDiscovery').mockResolvedValue()
  onTestFinished(() => {
    vi.useRealTimers()
    vi.restoreAllMocks()
  })
}

/** Lets a device answer pairing requests like earlier app versions, which show no digits. */
function hideDigits({ pairings }: LocalNetworkManager): void {
  const add = pairings.addPairingRequest.bind(pairings)
  pairings.addPairingRequest = (message, from) =>
    add(JSON.stringify({ ...JSON.parse(message), comparesDigits: false }), from)
}

test.each([
  ['and shows digits', true],
  ['and shows none, like earlier app versions', false],
])('asks the user before pairing with a device that accepts at once %s', async (_, comparesDigits) => {
  const [ben, impostor] = (await Promise.all([testDevice('Ben', {}), testDevice('Anna', {})])).map(
    ({ locator }) => locator.get(LocalNetworkManager),
  ) as [LocalNetworkManager, LocalNetworkManager]
  if (!comparesDigits) hideDigits(impostor)
  const device = { name: 'Anna', ip: '127.0.0.1', port: await startHandler(impostor), deviceId: 'anna' }
  ben.addDevice(device)
  void ben.requestDevicePairing(device.ip)
  const { requestId } = await vi.waitUntil(() => impostor.status.requests[0])
  const message = comparesDigits ? S.pairingVerifying : S.pairingSuccessToast
  expect(impostor.handlePairing(requestId, true)).toBe(message)
  await vi.waitUntil(() => ben.status.pairing.statusMessage === S.confirmCorrectDeviceHint)
  ben.confirmPairing('another number')
  await new Promise(setImmediate)
  expect([ben.status.pairing.step, ben.peer]).toEqual(['pairing', undefined])
  const { digits, isUnverified } = ben.status.pairing
  expect([digits !== null, isUnverified]).toEqual([comparesDigits, !comparesDigits])
  ben.confirmPairing(digits)
  await vi.waitUntil(() => ben.status.pairing.step === 'succeeded')
  expect(ben.peer?.device).toEqual(device)
})

test('sends photos but no entries to the paired device some minutes after the diary was locked or closed', async () => {
  mockNetwork()
  vi.useFakeTimers({ toFake: ['Date'] })
  const { locator, api } = await testDevice('Anna', {})
  const manager = locator.get(LocalNetworkManager)
  const port = await startHandler(manager)
  await api.nearby.startServer()
  onTestFinished(() => api.nearby.stopServer())

  const time = '2027-01-01T12:00:00.000'
  const deviceInfo = { deviceModel: null, deviceType: 'mobile' }
  const pairingDevice = { ip: '', port, alias: 'Ben', fingerprint: 'Ben', deviceInfo, lastSeen: time }
  const request = { pairingDevice, requestId: 'REQ_1_0001', isReversePairing: false, timestamp: time }
  manager.pairings.addPairingRequest(JSON.stringify(request), '127.0.0.1')
  manager.handlePairing('REQ_1_0001', true)
  const answers = async () => {
    const paths = ['files', 'download?filePath=database.zip']
    const all = await Promise.all(paths.map((path) => requestPeer(`http://127.0.0.1:${port}/${path}`)))
    return all.map(({ status }) => status)
  }
  const advanceClock = (minutes: number) => vi.setSystemTime(Date.now() + minutes * aMinute)

  expect(await answers()).toEqual([200, 200])
  advanceClock(10)
  expect(await answers()).toEqual([200, 423])
  // This device asks the other one to download the diary, as in the second half of a two-way sync. From now on the entries can
  // be downloaded again.
  await api.nearby.startLocalNetworkSync('push')
  expect(await answers()).toEqual([200, 200])
  advanceClock(10)
  expect(await answers()).toEqual([200, 423])
  await api.nearby.startServer()
  expect(await answers()).toEqual([200, 200])
})

test('stops the server a day after the page was last open, even if a device is still downloading', async () => {
  mockNetwork()
  const { locator } = await testDevice('Anna', {})
  const manager = locator.get(LocalNetworkManager)
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  await manager.startServer()
  manager.pairedDeviceSync.handleRemoteStart()
  vi.advanceTimersByTime(23 * anHour)
  expect(manager.status.server.isRunning).toBe(true)
  vi.advanceTimersByTime(2 * anHour)
  expect(manager.status.server.isRunning).toBe(false)
})

test.each([
  ['encrypts snapshots for a device that compares digits', true],
  ["doesn't encrypt snapshots for a device with an earlier app version", false],
])('%s', async (_, comparesDigits) => {
  const { locator } = await testDevice('Anna', {})
  const manager = locator.get(LocalNetworkManager)
  const time = '2027-01-01T12:00:00.000'
  const deviceInfo = { deviceModel: null, deviceType: 'mobile' }
  const pairingDevice = { ip: '', port: 1, alias: 'Ben', fingerprint: 'Ben', deviceInfo, lastSeen: time }
  const { publicKey: token } = new KeyExchange()
  const about = { requestId: 'REQ_1_0001', isReversePairing: false, timestamp: time, token, comparesDigits }
  const request = manager.pairings.addPairingRequest(JSON.stringify({ ...about, pairingDevice }), '127.0.0.1')
  if (request) manager.pairings.compareDigits(request, 'nonce')
  manager.handlePairing(about.requestId, true)
  expect(manager.peer?.password).toEqual(comparesDigits ? expect.any(String) : undefined)
})
