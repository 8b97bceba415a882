import {
  closedLocalNetwork,
  type LocalNetworkPairingStatus,
  type LocalNetworkStatus,
  type NetworkDevice,
  noPairing,
  type ServerStatus,
} from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import { machineTime, now } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import type { Millis } from '#common/time/millis.ts'
import { requestPeer } from './ask.ts'
import { DiscoveryProtocol, type Self } from './discovery_protocol.ts'
import { KeyExchange } from './key_exchange.ts'
import { LocalIpHelper } from './local_ip_helper.ts'
import { LocalNetworkServer } from './local_network_server.ts'
import { LocalNetworkTransfers } from './local_network_transfers.ts'
import { NetworkDiscovery } from './network_discovery.ts'
import { sendBidirectionalPairing } from './pairing_client.ts'
import { type KnownRequest, PairingManager } from './pairing_manager.ts'
import { Peer } from './peer.ts'
import type { Host, SharedDiary } from './peer_request.ts'

/** The time after which a page that says nothing has ended, or the phone was put away. */
const patience = 90_000

/**
 * The time for which the paired device may fetch the entries after the diary was locked, or its page has gone. When the
 * connection breaks off, a sync fetches them once more.
 */
const snapshotGrace = 5 * aMinute

type Parts = Omit<ConstructorParameters<typeof LocalNetworkTransfers>[0], 'peer' | 'changed'> & {
  readonly diary: SharedDiary
  readonly isLocked: () => boolean
  readonly changed: (status: LocalNetworkStatus) => void
}

/** This device among those around it, for as long as the person has the page open. */
export class LocalNetworkManager implements Host {
  readonly #parts: Parts
  readonly diary: SharedDiary
  readonly deviceId = `LN_${machineTime()}`
  readonly pairings = new PairingManager()
  readonly transfers: LocalNetworkTransfers
  readonly #server = new LocalNetworkServer(this)
  readonly #discovery = new NetworkDiscovery({
    self: () => this.self,
    changed: () => this.#tell(),
    moved: () => void this.#move().catch(() => {}),
  })
  #fingerprint = DiscoveryProtocol.generateFingerprint()
  /** Requests that paired devices have signed. None counts again, also in another pairing. */
  #used = new Set<string>()
  #peer: Peer | undefined
  /** Closes the door; there as long as somebody has the page open. */
  #closing: NodeJS.Timeout | undefined
  /** When the page last said that it is open. It doesn't while the diary is locked. */
  #seenAt = 0
  #serverStatus: ServerStatus = closedLocalNetwork.server
  #pairing: LocalNetworkPairingStatus = noPairing
  /** Ends the attempt to pair that is under way. */
  #attempt = new AbortController()
  #digitsConfirmed = () => {}

  constructor(parts: Parts) {
    this.#parts = parts
    this.diary = parts.diary
    this.transfers = new LocalNetworkTransfers({
      ...parts,
      peer: () => this.peer,
      changed: () => this.#tell(),
    })
  }

  get self(): Self {
    return { alias: this.#serverStatus.name, fingerprint: this.#fingerprint }
  }

  get ip(): string {
    return this.#serverStatus.ip ?? '0.0.0.0'
  }

  get isLocked(): boolean {
    return this.#parts.isLocked()
  }

  /** A device that goes on asking keeps the door open. Without this limit it could read a diary that was locked hours ago. */
  get sharesEntries(): boolean {
    // In a two-way sync the other device begins when this one has taken over its diary, which can take an hour.
    return machineTime() - Math.max(this.#seenAt, this.transfers.pushedAt) < snapshotGrace
  }

  get peer(): Peer | undefined {
    return this.#peer
  }

  get status(): LocalNetworkStatus {
    const requests = this.pairings.waiting.map((request) => {
      const { id: requestId, device, digits = null } = request
      const until = (now() + this.pairings.remainingSeconds(request) * 1000) as Millis
      return { requestId, name: device.name, ip: device.ip, digits, until }
    })
    return {
      server: this.#serverStatus,
      discovery: this.#discovery.status,
      pairing: this.#pairing,
      requests,
      transfer: this.transfers.transfer,
    }
  }

  async startServer(): Promise<void> {
    const isNew = !this.#closing
    this.#seenAt = machineTime()
    this.#stayOpen()
    const { deviceName: name } = await this.#parts.config()
    const { name: known } = this.#serverStatus
    const ip = await LocalIpHelper.getPreferredLocalIp()
    this.#serverStatus = { ...this.#serverStatus, name, ip }
    const [http, udp] = await Promise.allSettled([this.#server.start(), this.#discovery.startListening()])
    // The person has left the page meanwhile.
    if (!this.#closing) return this.stopServer()
    const [isHttpRunning, isUdpRunning] = [http.status === 'fulfilled', udp.status === 'fulfilled']
    const isRunning = isHttpRunning && isUdpRunning
    this.#showServer({ isHttpRunning, isUdpRunning, isRunning, problem: isRunning ? null : S.lanPortTaken })
    if (isNew) this.searchDevices()
    else if (name !== known) this.#discovery.announce(false)
  }

  /** Closes the door, and forgets the paired device. */
  stopServer(): void {
    clearTimeout(this.#closing)
    this.#closing = undefined
    this.#attempt.abort()
    this.transfers.stop()
    this.#server.stop()
    this.#discovery.stop()
    this.pairings.stop()
    this.#peer = undefined
    this.#used = new Set()
    this.#pairing = noPairing
    this.#serverStatus = closedLocalNetwork.server
    this.#tell()
  }

  searchDevices(): void {
    if (!this.#peer) void this.#discovery.startDiscovery()
  }

  async requestDevicePairing(ip: string): Promise<void> {
    const device = this.#discovery.find(ip)
    if (!device || this.#pairing.step === 'pairing') return
    const { signal } = this.#beginAttempt()
    const { name } = device
    const both = { targetDeviceName: name, pairingDevice: name, pairingIp: ip, digits: null }
    const waiting = { ...both, step: 'pairing', statusMessage: S.pairingVerifying } as const
    this.#showPairing(waiting)
    const key = new KeyExchange()
    let confirmation: Promise<void> | undefined
    const showDigits = (digits: string) => {
      if (signal.aborted) return
      confirmation = new Promise((resolve) => {
        this.#digitsConfirmed = resolve
      })
      this.#showPairing({ ...waiting, digits })
    }
    const asker = { self: this.self, ip: this.ip, key, signal, showDigits }
    const half = await sendBidirectionalPairing(device, asker).catch(() => undefined)
    if (signal.aborted) return
    if (half === undefined) {
      return this.#showPairing({ ...both, step: 'failed', statusMessage: S.pairingFailed })
    }
    if (confirmation) {
      // A device that only bears the name of the right one would accept at once.
      this.#showPairing({ ...this.#pairing, statusMessage: S.confirmCorrectDeviceHint })
      await confirmation
      if (signal.aborted) return
    }
    this.#pairWith(device, key, half)
    this.#showPairing({ ...both, step: 'succeeded', statusMessage: S.pairingSucceededBothWays })
  }

  confirmDigits(digits: string): void {
    if (digits === this.#pairing.digits) this.#digitsConfirmed()
  }

  /** Forgets the paired device, or ends the attempt. */
  clearPairing(): void {
    this.#beginAttempt()
    this.#showPairing(noPairing)
    this.searchDevices()
  }

  /** The person has answered a request that they saw. Answers in one line what has come of it. */
  handlePairing(requestId: string, approve: boolean): string {
    const answered = this.pairings.respondToPairingRequest(requestId, approve)
    const { name: pairingDevice = null, ip: pairingIp = null } = answered?.device ?? {}
    const isPaired = answered?.status === 'approved'
    if (isPaired) {
      this.#beginAttempt()
      this.#pairWith(answered.device, answered.key, answered.half)
    }
    const statusMessage = !answered
      ? S.pairingRequestExpired
      : isPaired
        ? S.pairingSuccessToast
        : S.pairingDeniedToast
    const step = isPaired ? 'succeeded' : 'failed'
    // A refusal changes nothing for the device with which this one is paired, or pairs.
    if (isPaired || this.#pairing.step === 'none') {
      // The person of the asking device may still have to compare the digits.
      const digits = (isPaired && answered.digits) || null
      this.#showPairing({ ...noPairing, step, statusMessage, pairingDevice, pairingIp, digits })
    } else this.#tell()
    return statusMessage
  }

  met(device: NetworkDevice): void {
    this.#discovery.met(device)
  }

  /** Two people may pick each other's device at the same moment, and would then compare the digits of two requests. */
  isAsking({ ip, deviceId }: NetworkDevice): boolean {
    const { step, pairingIp } = this.#pairing
    return step === 'pairing' && pairingIp === ip && this.#fingerprint > deviceId
  }

  asked(request: KnownRequest): void {
    // The paired device was started anew, and its sync will never end. What covers the page for it would hide the question.
    if (this.#peer?.isAt(request.device.ip)) this.transfers.stop()
    this.#tell()
    setTimeout(() => this.#tell(), this.pairings.remainingSeconds(request) * 1000 + 1000).unref()
  }

  /** The other half is empty where that device shares no secret. */
  #pairWith(device: NetworkDevice, key: KeyExchange, half: string | null): void {
    const secret = half ? key.secretWith(half) : undefined
    this.#peer = new Peer(device, this.self, secret, this.#used)
  }

  /** Forgets the device before: there is one at a time. */
  #beginAttempt(): AbortController {
    this.#attempt.abort()
    this.#attempt = new AbortController()
    this.#peer = undefined
    return this.#attempt
  }

  #stayOpen(): void {
    clearTimeout(this.#closing)
    this.#closing = setTimeout(() => {
      if (this.transfers.transfer) this.#stayOpen()
      else this.stopServer()
    }, patience).unref()
  }

  async #move(): Promise<void> {
    const ip = await LocalIpHelper.getPreferredLocalIp()
    if (!this.#closing) return
    this.#showServer({ ip })
    // The paired device may be taking this diary over, and would go on looking for it at the old address.
    const path = `/ping?from=${ip}`
    const { peer } = this
    if (peer && ip) await requestPeer(peer.address(path), { headers: peer.headers('GET', path) })
  }

  #showServer(change: Partial<ServerStatus>): void {
    this.#serverStatus = { ...this.#serverStatus, ...change }
    this.#tell()
  }

  #showPairing(pairing: LocalNetworkPairingStatus): void {
    this.#pairing = pairing
    this.#tell()
  }

  #tell(): void {
    this.#parts.changed(this.status)
  }
}
