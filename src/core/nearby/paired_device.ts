import { createHmac } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import type { Self } from './discovery_messages.ts'
import { RequestSigner } from './key_exchange.ts'

export interface PairedDeviceOptions {
  /** Whether the other device can open encrypted snapshots. Earlier app versions can't. */
  readonly canDecrypt?: boolean
  /** Whether the user of the other device still has to compare the digits of the pairing there. */
  readonly isUnconfirmed?: boolean
}

/** The paired device. Only it may read this diary, and this device may only read that one's diary. */
export class PairedDevice {
  readonly device: NetworkDevice
  /**
   * Password of the snapshots that the two devices exchange, because others in the network can listen. Undefined if they have
   * no shared secret, or if the other device can't open encrypted snapshots.
   */
  readonly password: string | undefined
  readonly #signature: RequestSigner | undefined
  /** Current IP address of the paired device. It changes if the router assigns a new one. */
  #ip: string
  #isUnconfirmed: boolean

  constructor(
    device: NetworkDevice,
    { fingerprint: own }: Self,
    secret: Buffer | undefined,
    { canDecrypt = true, isUnconfirmed = false }: PairedDeviceOptions = {},
  ) {
    this.device = device
    this.#ip = device.ip
    this.#isUnconfirmed = isUnconfirmed
    if (secret && canDecrypt) {
      this.password = createHmac('sha256', secret).update('entries').digest('base64url')
    }
    this.#signature = secret && new RequestSigner({ secret, own, other: device.deviceId })
  }

  /**
   * Whether a request comes from the paired device. Checks the signature. If the device can't sign, only its address is
   * checked, although another device could take over that address.
   */
  isSenderOf(request: IncomingMessage): boolean {
    const from = request.socket.remoteAddress ?? ''
    if (!this.#signature) return from === this.#ip
    if (!this.#signature.isValidOn(request)) return false
    this.#ip = from
    this.#isUnconfirmed = false
    return true
  }

  /**
   * Whether the other device still refuses requests, because its user hasn't compared the digits of the pairing yet. This ends
   * with the first signed request from that device.
   */
  get isUnconfirmed(): boolean {
    return this.#isUnconfirmed
  }

  /** Message for the user when the other device refuses a request. */
  get refusalText(): string {
    return this.#isUnconfirmed ? S.confirmDigitsThere : S.peerHasForgotten
  }

  hasAddress = (ip: string): boolean => ip === this.#ip

  url = (path: string) => `http://${this.#ip}:${this.device.port}${path}`

  /** Returns HTTP headers with a signature, by which the paired device recognizes this one. */
  headers = (method: string, path: string) => this.#signature?.sign(method, path) ?? {}
}
