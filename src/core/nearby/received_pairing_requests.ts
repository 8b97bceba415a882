import { randomInt } from 'node:crypto'
import { boolean, nested, text } from '#common/records/field.ts'
import { tryParseJson } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { record } from '#common/records/record.ts'
import { systemTime } from '#common/time/clock.ts'
import { SimpleDevice, truncateName } from './discovery_messages.ts'
import { KeyExchange } from './key_exchange.ts'
import { NumericComparison } from './numeric_comparison.ts'

const requestLifetime = 300_000

/**
 * Maximum number of unanswered pairing requests. Nobody has that many devices, and more requests would keep the user from using
 * the app.
 */
const maxWaiting = 8
/**
 * Maximum number of stored pairing requests, including answered ones and confirmations. Otherwise a stranger could fill the
 * memory.
 */
const maxStored = 100
/**
 * Maximum number of pairing requests from one address that the user hasn't accepted. Otherwise a device could ask until the
 * user taps the wrong button.
 */
const maxUnaccepted = 4

/** A pairing request, as it is sent over the network. */
export const PairingRequest = record('PairingRequest', {
  pairingDevice: nested(SimpleDevice),
  requestId: text(),
  /** Whether this is the second request of a pairing, which only confirms that the first was accepted. It gives no access. */
  isReversePairing: boolean(),
  timestamp: text(),
  status: text().default('pending'),
  responseMessage: text().nullable(),
  /** The sender's public key. Null if the sender can't sign requests. */
  token: text().nullable(),
  /** Whether the sender shows digits to compare. Earlier app versions don't know this field. */
  comparesDigits: boolean().default(false),
})

export interface StoredPairingRequest {
  readonly id: string
  readonly device: NetworkDevice
  readonly isReverse: boolean
  /**
   * Time at which the request arrived, by `performance.now()`. The timestamp in the request isn't used, because the other
   * device's clock may be wrong or in another time zone.
   */
  readonly arrived: number
  readonly publicKey: string | null
  /** Key pair that this device uses only for this pairing request. */
  readonly key: KeyExchange
  /**
   * Digits that both users compare. Null until the other device has sent its nonce; undefined if that device shows no digits.
   */
  readonly digits: string | null | undefined
  readonly status: 'pending' | 'approved' | 'rejected'
  readonly responseMessage: string | null
}

/** Stores the pairing requests of other devices until they expire. */
export class PairingManager {
  readonly #requests = new Map<string, StoredPairingRequest>()

  static generateRequestId = (): string => `REQ_${systemTime()}_${String(randomInt(9999)).padStart(4, '0')}`

  /** Pairing requests that the user still has to answer, oldest first. */
  get waiting(): readonly StoredPairingRequest[] {
    return this.#pending.filter(({ digits }) => digits !== null)
  }

  get #pending(): readonly StoredPairingRequest[] {
    return this.#getUnexpired().filter(({ status }) => status === 'pending')
  }

  /**
   * Stores a pairing request and returns it. Returns undefined if it is invalid or there are too many. Also refuses an id that
   * another device has used: the user would otherwise answer a different device than the one on the screen.
   */
  addPairingRequest(message: string, from: string): StoredPairingRequest | undefined {
    const {
      pairingDevice,
      requestId: id,
      isReversePairing: isReverse,
      timestamp,
      token,
      comparesDigits,
    } = parseRequest(message) ?? {}
    if (!pairingDevice || id === undefined || isReverse === undefined) return
    if (Number.isNaN(Date.parse(timestamp ?? ''))) return
    const earlier = this.find(id)
    // Refuse a second request with the same id. The user may be looking at the digits of the first one, which don't belong to a
    // new key.
    if (earlier && (earlier.device.ip !== from || earlier.digits !== undefined)) return
    const known = this.#getUnexpired()
    const unaccepted = known.filter(({ device, status }) => device.ip === from && status !== 'approved')
    if (known.length >= maxStored || unaccepted.length >= maxUnaccepted) return
    if (!isReverse && this.#pending.length >= maxWaiting) return
    // A device asks for one pairing at a time. When it sends a new request, it no longer shows the digits of its earlier one,
    // so that one is rejected.
    const replaced = isReverse ? [] : this.#pending.filter(({ device }) => device.ip === from)
    for (const request of replaced) this.#requests.set(request.id, { ...request, status: 'rejected' })
    const { alias, fingerprint: deviceId, port } = pairingDevice
    const request: StoredPairingRequest = {
      id,
      device: { name: truncateName(alias), deviceId, port, ip: from },
      isReverse,
      arrived: performance.now(),
      publicKey: token ?? null,
      key: new KeyExchange(),
      digits: comparesDigits && token && !isReverse ? null : undefined,
      status: isReverse ? 'approved' : 'pending',
      responseMessage: isReverse ? '双向匹配自动同意' : null,
    }
    this.#requests.set(id, request)
    return request
  }

  /**
   * Calculates the digits that both users compare. Only the first nonce is accepted: otherwise the sender could try many until
   * the digits match.
   */
  compareDigits(request: StoredPairingRequest, nonce: string): StoredPairingRequest {
    const { publicKey, key } = request
    if (!publicKey || request.digits !== null) return request
    const secret = key.secretWith(publicKey)
    const digits = NumericComparison.digits({ secret, askingKey: publicKey, askedKey: key.publicKey, nonce })
    const compared = { ...request, digits }
    this.#requests.set(request.id, compared)
    return compared
  }

  /**
   * Stores the user's answer to a pairing request. Returns undefined if the request has expired, was answered before, or was
   * replaced by a newer one. Each request can be accepted only once, because a second pairing with the same keys would accept
   * recorded requests again.
   */
  respondToPairingRequest(id: string, approve: boolean): StoredPairingRequest | undefined {
    const request = this.find(id)
    if (request?.status !== 'pending') return
    const answered: StoredPairingRequest = {
      ...request,
      status: approve ? 'approved' : 'rejected',
      // The other device may have another app version, which shows this text to its user as it is.
      responseMessage: approve ? '配对成功' : '配对已拒绝',
    }
    this.#requests.set(id, answered)
    return answered
  }

  find = (id: string): StoredPairingRequest | undefined =>
    this.#getUnexpired().find((request) => request.id === id)

  remainingSeconds = ({ arrived }: StoredPairingRequest): number =>
    Math.max(0, Math.trunc((arrived + requestLifetime - performance.now()) / 1000))

  stop(): void {
    this.#requests.clear()
  }

  #getUnexpired(): readonly StoredPairingRequest[] {
    for (const request of this.#requests.values()) {
      if (this.remainingSeconds(request) === 0) this.#requests.delete(request.id)
    }
    return [...this.#requests.values()]
  }
}

function parseRequest(message: string) {
  try {
    return PairingRequest.fromJson(tryParseJson(message))
  } catch {
    return
  }
}
