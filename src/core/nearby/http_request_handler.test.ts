import { createServer, type IncomingHttpHeaders } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test, vi } from 'vitest'
import { handleRequest } from './http_request_handler.ts'
import { KeyExchange } from './key_exchange.ts'
import type { HostDevice } from './peer_request.ts'
import { PairingManager } from './received_pairing_requests.ts'
import { requestPeer } from './request_peer.ts'

const lastSeen = '2027-01-01T12:00:00.000'
const deviceInfo = { deviceModel: 'Pixel 8', deviceType: 'mobile' }
const pairingDevice = { ip: '10.0.0.9', alias: 'Ben', fingerprint: 'ben', deviceInfo, lastSeen }
const request = { pairingDevice, requestId: 'REQ_1_0042', isReversePairing: false, timestamp: lastSeen }

/** Starts the HTTP server of a device that isn't paired with another one. */
async function startHandler(own: Partial<HostDevice> = {}) {
  const host = {
    self: { alias: 'Anna', fingerprint: 'anna' },
    ip: '10.0.0.1',
    deviceId: 'LN_1',
    pairings: new PairingManager(),
    isLocked: false,
    peer: undefined,
    addDevice: vi.fn(),
    isAsking: () => false,
    peerChanged() {},
    showRequest: vi.fn(),
    ...own,
  } as unknown as HostDevice
  const server = createServer((request, response) => void handleRequest(request, response, host))
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  const sendRequest = async (route: string, body?: unknown, headers: IncomingHttpHeaders = {}) => {
    const [method = '', path = ''] = route.split(' ')
    const sent = method === 'POST' ? { body: JSON.stringify(body ?? {}) } : {}
    const { status, text } = await requestPeer(address + path, {
      ...sent,
      headers: headers as Record<string, string>,
    })
    return `${status} ${text}`
  }
  return { host, sendRequest }
}

test.each([
  ['GET nothing', '404 Not found'],
  ['GET pairing/request', '404 Pairing endpoint not found'],
  ['POST files', '404 File operation endpoint not found'],
  ['GET media/delete/x', '404 File operation endpoint not found'],
  ['POST ping', '404 System endpoint not found'],
  ['GET syncStart', '404 Sync status endpoint not found'],
  ['GET api/localsend/v2/pairing/request', '404 LocalSend API endpoint not found'],
  ['GET pairing/status', '500 Internal server error'],
  ['GET pairing/status/REQ_1_0001', '404 Pairing request not found'],
  ['GET api/localsend/v2/info?fingerprint=anna', '412 Self-discovered'],
  ['GET files', '403 '],
  ['GET download?filePath=database.zip', '403 '],
  ['GET nowYouToPull', '403 '],
  ['POST syncStart', '403 '],
  ['POST syncStop', '403 '],
  ['POST pairing/request', '400 Invalid request format'],
])('responds to %s of an unpaired device with "%s"', async (route, answer) => {
  const { sendRequest } = await startHandler()
  expect(await sendRequest(route)).toBe(answer)
})

test('identifies a device by its real address, and ignores incomplete introductions', async () => {
  const { host, sendRequest } = await startHandler()
  const info =
    '{"alias":"Anna","version":"2.1","deviceModel":"Android Device","deviceType":"mobile","fingerprint":"anna","download":false}'
  const register = 'POST api/localsend/v2/register'
  expect(await sendRequest(register, { fingerprint: 'ben' })).toBe(`200 ${info}`)
  expect(await sendRequest(register, ['ben'])).toBe('400 Bad Request')
  expect(await sendRequest(register, { alias: 'Ben', fingerprint: 'ben', port: '1' })).toBe(`200 ${info}`)
  expect(host.addDevice).not.toHaveBeenCalled()
  expect(await sendRequest(register, { alias: 'Ben', fingerprint: 'ben', ip: '10.0.0.9' })).toBe(
    `200 ${info}`,
  )
  expect(host.addDevice).toHaveBeenCalledWith({ name: 'Ben', ip: '127.0.0.1', port: 45999, deviceId: 'ben' })
})

test('returns the status of a pairing request until it expires, but not to web pages', async () => {
  const { host, sendRequest } = await startHandler()
  expect(await sendRequest('POST pairing/request', request, { origin: 'https://evil.example' })).toBe('403 ')
  expect(await sendRequest('POST pairing/request', request)).toBe('200 {"requestId":"REQ_1_0042"}')
  const status = 'GET pairing/status/REQ_1_0042'
  expect(await sendRequest(status)).toMatch(
    /^200 \{"status":"pending","message":null,"token":null,"remainingSeconds":\d+\}$/,
  )
  expect(await sendRequest(status, undefined, { host: 'evil.example:45999' })).toBe('403 ')
  host.pairings.respondToPairingRequest('REQ_1_0042', false)
  expect(await sendRequest(status)).toContain('"status":"rejected","message":"配对已拒绝"')
  expect(host.pairings.respondToPairingRequest('REQ_1_0042', true)).toBeUndefined()
  await sendRequest('POST pairing/request', { ...request, requestId: 'REQ_1_0043' })
  host.pairings.respondToPairingRequest('REQ_1_0043', true)
  expect(await sendRequest('GET pairing/status/REQ_1_0043')).toContain(
    '"status":"approved","message":"配对成功","token":""',
  )
  const late = performance.now() + 300_000
  vi.spyOn(performance, 'now').mockReturnValue(late)
  onTestFinished(() => void vi.restoreAllMocks())
  expect(await sendRequest(status)).toBe('404 Pairing request not found')
})

test('never changes the digits that the user compares', async () => {
  const { host, sendRequest } = await startHandler()
  const comparing = () => ({ ...request, token: new KeyExchange().publicKey, comparesDigits: true })
  expect(await sendRequest('POST pairing/request', comparing())).toContain('"commitment":')
  const shown = () => host.pairings.waiting.map(({ digits }) => digits)
  expect(shown()).toEqual([])
  await sendRequest('GET pairing/status/REQ_1_0042?nonce=first')
  const digits = shown()
  expect(digits).toEqual([expect.stringMatching(/^\d{6}$/)])
  await sendRequest('GET pairing/status/REQ_1_0042?nonce=second')
  expect(await sendRequest('POST pairing/request', comparing())).toContain('400')
  expect(await sendRequest('POST pairing/request', request)).toContain('400')
  expect(shown()).toEqual(digits)
})

test('limits the number of stored pairing requests', async () => {
  const { sendRequest } = await startHandler()
  const ask = (number: number) =>
    sendRequest('POST pairing/request', { ...request, requestId: `REQ_${number}`, isReversePairing: true })
  const answers = await Promise.all(Array.from({ length: 150 }, (_, number) => ask(number)))
  expect(answers.filter((answer) => answer.startsWith('400')).length).toBe(50)
})

test('shows only the latest request of a device that gives up a pairing and asks again', async () => {
  const { host, sendRequest } = await startHandler()
  for (const requestId of ['REQ_1', 'REQ_2']) {
    const comparing = { ...request, requestId, token: new KeyExchange().publicKey, comparesDigits: true }
    await sendRequest('POST pairing/request', comparing)
    await sendRequest(`GET pairing/status/${requestId}?nonce=any`)
  }
  expect(host.pairings.waiting.map(({ id }) => id)).toEqual(['REQ_2'])
  expect(host.pairings.respondToPairingRequest('REQ_1', true)).toBeUndefined()
})

test('ignores a device after several refused requests, but not other devices', async () => {
  const { host, sendRequest } = await startHandler()
  const answers: string[] = []
  for (let number = 0; number < 10; number++) {
    const requestId = `REQ_${number}`
    answers.push(await sendRequest('POST pairing/request', { ...request, requestId }))
    host.pairings.respondToPairingRequest(requestId, false)
  }
  expect(answers.filter((answer) => answer.startsWith('200')).length).toBeLessThan(5)
  expect(host.pairings.addPairingRequest(JSON.stringify(request), '10.0.0.7')).toBeDefined()
})

test('stops reading an endless response of another device', async () => {
  const server = createServer((_, response) => {
    const talk = () => void (response.writable && response.write('x'.repeat(50_000), talk))
    talk()
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close().closeAllConnections())
  const { text } = await requestPeer(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`)
  expect(text.length).toBeLessThan(1_000_000)
})
