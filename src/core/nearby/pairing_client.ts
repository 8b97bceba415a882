import { randomBytes } from 'node:crypto'
import { setTimeout as sleep } from 'node:timers/promises'
import { text } from '#common/records/field.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { record } from '#common/records/record.ts'
import { DiscoveryProtocol, type Self } from './discovery_messages.ts'
import type { KeyExchange } from './key_exchange.ts'
import { localIsoTime } from './local_iso_time.ts'
import { NumericComparison } from './numeric_comparison.ts'
import { PairingManager, PairingRequest } from './received_pairing_requests.ts'
import { requestPeer } from './request_peer.ts'

/** Time in ms that the user of the other device has to answer a pairing request. */
const answerTimeout = 120_000
const confirmationTimeout = 10_000
const pollInterval = 2000

const Answer = record('PairingAnswer', { status: text(), token: text().nullable() })

interface Asker {
  readonly self: Self
  readonly ip: string
  readonly key: KeyExchange
  readonly signal: AbortSignal
  /**
   * Shows the digits that the user compares with those on the other device. Not called if that device runs an earlier app
   * version.
   */
  readonly showDigits: (digits: string) => void
}

/**
 * Sends a pairing request to another device and waits for its user. If they accept, a second request confirms it. Returns the
 * other device's public key, which is empty if it has none. Returns undefined if the devices aren't paired.
 */
export async function sendBidirectionalPairing(
  device: NetworkDevice,
  asker: Asker,
): Promise<string | undefined> {
  const publicKey = await sendPairingRequest(device, asker, false, answerTimeout)
  if (publicKey === undefined) return
  const confirmation = await sendPairingRequest(device, asker, true, confirmationTimeout)
  return confirmation === undefined ? undefined : publicKey
}

async function sendPairingRequest(
  { ip, port }: NetworkDevice,
  { self, ip: ownIp, key, signal, showDigits }: Asker,
  isReversePairing: boolean,
  timeout: number,
): Promise<string | undefined> {
  const baseUrl = `http://${ip}:${port}/pairing`
  const requestId = PairingManager.generateRequestId()
  const timestamp = localIsoTime()
  const pairingDevice = DiscoveryProtocol.describe(self, ownIp, timestamp)
  const comparesDigits = !isReversePairing
  const request = PairingRequest.of({
    pairingDevice,
    requestId,
    isReversePairing,
    timestamp,
    token: key.publicKey,
    comparesDigits,
  })
  const deadline = performance.now() + timeout
  const response = await requestPeer(`${baseUrl}/request`, {
    body: PairingRequest.toJsonText(request),
  }).catch(() => undefined)
  if (response?.status !== 200) return
  const receipt = tryParseJson(response.text)
  const commitment = comparesDigits && isJsonObject(receipt) && receipt.commitment
  const nonce = randomBytes(16).toString('base64url')
  const statusUrl = `${baseUrl}/status/${requestId}${commitment ? `?nonce=${nonce}` : ''}`
  let shownKey: string | undefined
  while (performance.now() < deadline) {
    // Without a response, ask again: the other device may be unreachable only for a moment.
    const answer = await requestPeer(statusUrl).catch(() => undefined)
    if (answer && answer.status !== 200) return
    const { status, token } = answer ? parseAnswer(answer.text) : { status: 'pending', token: null }
    if (answer && commitment && token !== shownKey) {
      // The other device's key must match the hash that it has sent first. Otherwise an attacker could choose a key that leads
      // to the same digits.
      if (!token || NumericComparison.commitmentTo(token) !== commitment) return
      shownKey = token
      const secret = key.secretWith(token)
      showDigits(NumericComparison.digits({ secret, askingKey: key.publicKey, askedKey: token, nonce }))
    }
    if (status === 'approved') return token ?? ''
    if (status !== 'pending') return
    await sleep(pollInterval, undefined, { signal })
  }
  return
}

function parseAnswer(text: string) {
  try {
    return Answer.fromString(text)
  } catch {
    return { status: 'unreadable', token: null }
  }
}
