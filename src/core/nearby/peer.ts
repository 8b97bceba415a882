import { createHmac } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import type { Self } from './discovery_protocol.ts'
import { Signature } from './key_exchange.ts'

interface Options {
  /** Random ids of the signed requests that paired devices have already sent. */
  readonly usedNonces?: Set<string>
  /** Whether the other device can open encrypted snapshots. Earlier app versions can't. */
  readonly canDecrypt?: boolean
}

/** The paired device. Only it may read this diary, and this device may only read that one's diary. */
export class Peer {
  readonly device: NetworkDevice
  /**
   * Password of the snapshots that the two devices exchange, because others in the network can listen. Undefined if they have
   * no shared secret, or if the other device can't open encrypted snapshots.
   */
  readonly password: string | undefined
  readonly #signature: Signature | undefined
  /** Current address. It changes if the router assigns a new one. */
  #ip: string

  constructor(
    device: NetworkDevice,
    { fingerprint: own }: Self,
    secret: Buffer | undefined,
    { usedNonces = new Set(), canDecrypt = true }: Options = {},
  ) {
    this.device = device
    this.#ip = device.ip
    if (secret && canDecrypt) {
      this.password = createHmac('sha256', secret).update('entries').digest('base64url')
    }
    this.#signature = secret && new Signature({ secret, own, other: device.deviceId }, usedNonces)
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
    return true
  }

  isAt = (ip: string): boolean => ip === this.#ip

  address = (path: string) => `http://${this.#ip}:${this.device.port}${path}`

  /** Returns the headers that sign a request. */
  headers = (method: string, path: string) => this.#signature?.sign(method, path) ?? {}
}
