import { randomInt } from 'node:crypto'
import { boolean, nested, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { record } from '#common/records/record.ts'
import { machineTime } from '#common/time/clock.ts'
import { SimpleDevice, shownName } from './discovery_protocol.ts'
import { KeyExchange } from './key_exchange.ts'
import { NumericComparison } from './numeric_comparison.ts'

const life = 300_000

/** The most requests that may wait. Nobody has so many devices, and more would keep the person from their diary. */
const mostWaiting = 8
/** With those that were answered, and the questions whether an answer holds: somebody could ask on and on. */
const mostKnown = 100
/** A device that nobody wants is heard so often: it would else ask until the person taps the wrong button. */
const mostUnwanted = 4

/** What crosses the network. */
export const PairingRequest = record('PairingRequest', {
  pairingDevice: nested(SimpleDevice),
  requestId: text(),
  /** Only asks whether the answer still holds. It opens nothing. */
  isReversePairing: boolean(),
  timestamp: text(),
  status: text().default('pending'),
  responseMessage: text().nullable(),
  /** The sender's half of a secret; none from devices that can't sign. */
  token: text().nullable(),
  /** Whether the sender shows digits to compare. Older versions neither say nor read this. */
  comparesDigits: boolean().default(false),
})

export interface KnownRequest {
  readonly id: string
  readonly device: NetworkDevice
  readonly isReverse: boolean
  /** When it came, by this device's own clock: another's may be hours off, or stand in another time zone. */
  readonly arrived: number
  readonly half: string | null
  /** This device's own key, for this request alone. */
  readonly key: KeyExchange
  /** What both people compare. Null until the other device has sent its nonce, undefined where it shows no digits. */
  readonly digits: string | null | undefined
  readonly status: 'pending' | 'approved' | 'rejected'
  readonly responseMessage: string | null
}

/** What other devices have asked for, until they have read the answer. */
export class PairingManager {
  readonly #requests = new Map<string, KnownRequest>()

  static generateRequestId = (): string => `REQ_${machineTime()}_${String(randomInt(9999)).padStart(4, '0')}`

  /** Requests that the person still has to answer, the first one first. */
  get waiting(): readonly KnownRequest[] {
    return this.#pending.filter(({ digits }) => digits !== null)
  }

  get #pending(): readonly KnownRequest[] {
    return this.#alive().filter(({ status }) => status === 'pending')
  }

  /**
   * Answers nothing when it is no request. A number that another device has used is refused too: the person would answer
   * somebody else than they see.
   */
  addPairingRequest(message: string, from: string): KnownRequest | undefined {
    const {
      pairingDevice,
      requestId: id,
      isReversePairing: isReverse,
      timestamp,
      token,
      comparesDigits,
    } = read(message) ?? {}
    if (!pairingDevice || id === undefined || isReverse === undefined) return
    if (Number.isNaN(Date.parse(timestamp ?? ''))) return
    const earlier = this.find(id)
    // The person may be looking at its digits, which don't stand for another key.
    if (earlier && (earlier.device.ip !== from || earlier.digits !== undefined)) return
    const known = this.#alive()
    const unwanted = known.filter(({ device, status }) => device.ip === from && status !== 'approved')
    if (known.length >= mostKnown || unwanted.length >= mostUnwanted) return
    if (!isReverse && this.#pending.length >= mostWaiting) return
    const { alias, fingerprint: deviceId, port } = pairingDevice
    const request: KnownRequest = {
      id,
      device: { name: shownName(alias), deviceId, port, ip: from },
      isReverse,
      arrived: performance.now(),
      half: token ?? null,
      key: new KeyExchange(),
      digits: comparesDigits && token && !isReverse ? null : undefined,
      status: isReverse ? 'approved' : 'pending',
      responseMessage: isReverse ? '双向匹配自动同意' : null,
    }
    this.#requests.set(id, request)
    return request
  }

  /** Makes the digits. Only the first nonce counts: with others the sender could try until the digits suit it. */
  compareDigits(request: KnownRequest, nonce: string): KnownRequest {
    const { half, key } = request
    if (!half || request.digits !== null) return request
    const secret = key.secretWith(half)
    const digits = NumericComparison.digits({ secret, askingKey: half, askedKey: key.text, nonce })
    const compared = { ...request, digits }
    this.#requests.set(request.id, compared)
    return compared
  }

  /** Answers nothing when it is too late. */
  respondToPairingRequest(id: string, approve: boolean): KnownRequest | undefined {
    const request = this.find(id)
    if (!request) return
    const answered: KnownRequest = {
      ...request,
      status: approve ? 'approved' : 'rejected',
      // Other versions of the diary show it as it stands.
      responseMessage: approve ? '配对成功' : '配对已拒绝',
    }
    this.#requests.set(id, answered)
    return answered
  }

  find = (id: string): KnownRequest | undefined => this.#alive().find((request) => request.id === id)

  remainingSeconds = ({ arrived }: KnownRequest): number =>
    Math.max(0, Math.trunc((arrived + life - performance.now()) / 1000))

  stop(): void {
    this.#requests.clear()
  }

  #alive(): readonly KnownRequest[] {
    for (const request of this.#requests.values()) {
      if (this.remainingSeconds(request) === 0) this.#requests.delete(request.id)
    }
    return [...this.#requests.values()]
  }
}

function read(message: string) {
  try {
    return PairingRequest.fromJson(tryParseJson(message))
  } catch {
    return
  }
}
