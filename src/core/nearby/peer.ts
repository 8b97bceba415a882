import { createHmac } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import type { Self } from './discovery_protocol.ts'
import { Signature } from './key_exchange.ts'

/** The one device that may read this diary, and whose diary this one may read. */
export class Peer {
  readonly device: NetworkDevice
  /** Seals the entries that go from one to the other, since everybody around can listen. None where they share no secret. */
  readonly password: string | undefined
  readonly #signature: Signature | undefined
  /** The router may give it another address meanwhile. */
  #ip: string

  constructor(
    device: NetworkDevice,
    { fingerprint: own }: Self,
    secret: Buffer | undefined,
    used = new Set<string>(),
  ) {
    this.device = device
    this.#ip = device.ip
    this.password = secret && createHmac('sha256', secret).update('entries').digest('base64url')
    this.#signature = secret && new Signature({ secret, own, other: device.deviceId }, used)
  }

  /** An address alone is anybody's who takes it; it has to do for devices that can't sign. */
  hasSent(request: IncomingMessage): boolean {
    const from = request.socket.remoteAddress ?? ''
    if (!this.#signature) return from === this.#ip
    if (!this.#signature.isOn(request)) return false
    this.#ip = from
    return true
  }

  isAt = (ip: string): boolean => ip === this.#ip

  address = (path: string) => `http://${this.#ip}:${this.device.port}${path}`

  /** Tells it who asks. */
  headers = (method: string, path: string) => this.#signature?.sign(method, path) ?? {}
}
