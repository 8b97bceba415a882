import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, onTestFinished, test } from 'vitest'
import { handleRequest } from './http_request_handler.ts'
import { KeyExchange } from './key_exchange.ts'
import { NumericComparison } from './numeric_comparison.ts'
import { sendBidirectionalPairing } from './pairing_client.ts'
import { type HostDevice, readBody } from './peer_request.ts'
import { PairingManager, type StoredPairingRequest } from './received_pairing_requests.ts'
import { requestPeer } from './request_peer.ts'

const self = (name: string) => ({ alias: name, fingerprint: name })

async function listen(answer: RequestListener): Promise<number> {
  const server = createServer(answer)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  return (server.address() as AddressInfo).port
}

/** A message between two devices that are being paired: the request, the response to it, or a response about its status. */
type Message = Readonly<Record<string, unknown>>
type Relay = (message: Message, kind: 'request' | 'receipt' | 'status') => Message

/** Pairs two devices: Ben asks Anna, who accepts at once. `relay` can change their messages, like an attacker between them. */
async function pair(relay: Relay) {
  const pairings = new PairingManager()
  let asked: StoredPairingRequest | undefined
  const anna = {
    self: self('Anna'),
    pairings,
    isAsking: () => false,
    showRequest(request: StoredPairingRequest) {
      asked = request
      pairings.respondToPairingRequest(request.id, true)
    },
  } as unknown as HostDevice
  const handlerPort = await listen((request, response) => void handleRequest(request, response, anna))
  const port = await listen(async (request, response) => {
    const isRequest = request.method === 'POST'
    const body = isRequest && JSON.stringify(relay(JSON.parse(await readBody(request)), 'request'))
    const { status, text } = await requestPeer(
      `http://127.0.0.1:${handlerPort}${request.url}`,
      body ? { body } : {},
    )
    response.writeHead(status).end(JSON.stringify(relay(JSON.parse(text), isRequest ? 'receipt' : 'status')))
  })
  const key = new KeyExchange()
  let shown: string | undefined
  const publicKey = await sendBidirectionalPairing(
    { name: 'Anna', ip: '127.0.0.1', port, deviceId: 'Anna' },
    {
      self: self('Ben'),
      ip: '127.0.0.1',
      key,
      signal: new AbortController().signal,
      showDigits(digits) {
        shown = digits
      },
    },
  )
  const secrets = [
    publicKey && key.secretWith(publicKey),
    asked?.publicKey && asked.key.secretWith(asked.publicKey),
  ]
  return { isPaired: publicKey !== undefined, digits: [shown, asked?.digits], secrets }
}

test('shows the same six digits on both devices, and pairs with earlier versions without digits', async () => {
  const [direct, older] = await Promise.all([
    pair((message) => message),
    pair(({ comparesDigits: _, ...message }) => message),
  ])
  expect(direct.digits[0]).toMatch(/^\d{6}$/)
  expect(direct.digits[1]).toBe(direct.digits[0])
  expect(direct.secrets[1]).toEqual(direct.secrets[0])
  expect(older).toMatchObject({ isPaired: true, digits: [undefined, undefined] })
  expect(older.secrets[1]).toEqual(older.secrets[0])
})

test('shows different digits if an attacker exchanges the keys', async () => {
  const [toAnna, toBen, other] = [
    new KeyExchange().publicKey,
    new KeyExchange().publicKey,
    new KeyExchange().publicKey,
  ]
  const commitment = NumericComparison.commitmentTo(toBen)
  const between =
    (told: string): Relay =>
    (message, kind) =>
      kind === 'receipt'
        ? { ...message, commitment }
        : { ...message, token: kind === 'request' ? toAnna : told }
  const [open, late] = await Promise.all([pair(between(toBen)), pair(between(other))])
  expect(open.digits).toEqual([expect.stringMatching(/^\d{6}$/), expect.stringMatching(/^\d{6}$/)])
  expect(open.digits[1]).not.toBe(open.digits[0])
  // If an attacker could choose the key after seeing the nonce, the digits could be made to match.
  expect([late.isPaired, late.digits[0]]).toEqual([false, undefined])
})
