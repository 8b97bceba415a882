import {
  type LocalNetworkPairingStatus,
  type LocalNetworkStatus,
  type NetworkDevice,
  noPairing,
  type ServerStatus,
  stoppedLocalNetwork,
} from '#common/records/nearby/local_network_status.ts'
import { S } from '#common/texts/s.ts'
import { now, systemTime } from '#common/time/clock.ts'
import { aDay, aMinute } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { DiscoveryProtocol, type Self } from './discovery_messages.ts'
import { KeyExchange } from './key_exchange.ts'
import { LocalIpHelper } from './local_ip_helper.ts'
import { LocalNetworkServer } from './local_network_server.ts'
import { NetworkDiscovery } from './network_discovery.ts'
import { PairedDevice, type PairedDeviceOptions } from './paired_device.ts'
import { PairedDeviceSync } from './paired_device_sync.ts'
import { sendBidirectionalPairing } from './pairing_client.ts'
import type { HostDevice, PeerReadAccess } from './peer_request.ts'
import { PairingManager, type StoredPairingRequest } from './received_pairing_requests.ts'
import { requestPeer } from './request_peer.ts'

/**
 * Time in ms after the page's last call of `startServer` until the server for other devices stops. The page was closed then, or
 * the phone is asleep.
 */
const pageTimeout = 90_000

/**
 * Time in ms for which the paired device may download the entries after the diary was locked or its page was closed. That
 * device needs the entries again if a sync loses the connection.
 */
const snapshotGrace = 5 * aMinute

/**
 * Time in ms since the user last had the page open, after which the server stops even if the paired device is still downloading
 * photos. Otherwise a device that never says that its sync has ended could download all new photos, too.
 */
const maxTransferTime = aDay

type Parts = Omit<ConstructorParameters<typeof PairedDeviceSync>[0], 'peer' | 'changed'> & {
  readonly diary: PeerReadAccess
  readonly isLocked: () => boolean
  readonly changed: (status: LocalNetworkStatus) => void
}

/**
 * Makes this device visible to others in the network, and pairs and syncs with them. Active only while the user has the page
 * “Quick device switch” open.
 */
export class LocalNetworkManager implements HostDevice {
  readonly #parts: Parts
  readonly diary: PeerReadAccess
  readonly deviceId = `LN_${systemTime()}`
  readonly pairings = new PairingManager()
  readonly pairedDeviceSync: PairedDeviceSync
  readonly #server = new LocalNetworkServer(this)
  readonly #discovery = new NetworkDiscovery({
    self: () => this.self,
    changed: () => this.#reportStatus(),
    onAddressChange: () => void this.#updateAddress().catch(() => {}),
  })
  #fingerprint = DiscoveryProtocol.generateFingerprint()
  #peer: PairedDevice | undefined
  /** Timer that stops the server for other devices. Undefined while that server isn't running. */
  #stopTimer: NodeJS.Timeout | undefined
  /** Time in ms at which the page last called `startServer`. The page doesn't call it while the diary is locked. */
  #lastStartCall = 0
  #serverStatus: ServerStatus = stoppedLocalNetwork.server
  #pairing: LocalNetworkPairingStatus = noPairing
  /** Cancels the current attempt to pair with another device. */
  #attempt = new AbortController()
  #onPairingConfirmed = () => {}

  constructor(parts: Parts) {
    this.#parts = parts
    this.diary = parts.diary
    this.pairedDeviceSync = new PairedDeviceSync({
      ...parts,
      peer: () => this.peer,
      changed: () => this.#reportStatus(),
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

  /**
   * Whether the paired device may download the entries. The server keeps running while that device downloads files. Without
   * this limit it could read the entries of a diary that was locked hours ago.
   */
  get sharesEntries(): boolean {
    return this.#unattendedTime < snapshotGrace
  }

  /**
   * Time in ms since the user last had the page open, or since this device has asked the other one to download the diary,
   * whichever is shorter.
   */
  get #unattendedTime(): number {
    // In a two-way sync, the other device starts its download only after this one has finished its own, which can take an hour.
    return systemTime() - Math.max(this.#lastStartCall, this.pairedDeviceSync.pushedAt)
  }

  get peer(): PairedDevice | undefined {
    return this.#peer
  }

  get status(): LocalNetworkStatus {
    const requests = this.pairings.waiting.map((request) => {
      const { id: requestId, device, digits = null } = request
      const until = (now() + this.pairings.remainingSeconds(request) * 1000) as Instant
      return { requestId, name: device.name, ip: device.ip, digits, until }
    })
    const { step } = this.#pairing
    const isCompared = step === 'succeeded' && !this.#peer?.isUnconfirmed
    return {
      server: this.#serverStatus,
      discovery: this.#discovery.status,
      pairing: isCompared ? { ...this.#pairing, digits: null } : this.#pairing,
      requests,
      transfer: this.pairedDeviceSync.transfer,
    }
  }

  async startServer(): Promise<void> {
    const isNew = !this.#stopTimer
    this.#lastStartCall = systemTime()
    this.#restartStopTimer()
    const { deviceName: name } = await this.#parts.config()
    const { name: known } = this.#serverStatus
    const ip = await LocalIpHelper.getPreferredLocalIp()
    this.#serverStatus = { ...this.#serverStatus, name, ip }
    const [http, udp] = await Promise.allSettled([this.#server.start(), this.#discovery.startListening()])
    // The user has closed the page while the server was starting.
    if (!this.#stopTimer) return this.stopServer()
    const [isHttpRunning, isUdpRunning] = [http.status === 'fulfilled', udp.status === 'fulfilled']
    const isRunning = isHttpRunning && isUdpRunning
    this.#updateServer({ isHttpRunning, isUdpRunning, isRunning, problem: isRunning ? null : S.lanPortTaken })
    if (isNew) this.searchDevices()
    else if (name !== known) this.#discovery.announce(false)
  }

  /** Stops the server for other devices and forgets the paired device. */
  stopServer(): void {
    clearTimeout(this.#stopTimer)
    this.#stopTimer = undefined
    this.#attempt.abort()
    this.pairedDeviceSync.stop()
    this.#server.stop()
    this.#discovery.stop()
    this.pairings.stop()
    this.#peer = undefined
    this.#pairing = noPairing
    this.#serverStatus = stoppedLocalNetwork.server
    this.#reportStatus()
  }

  searchDevices(): void {
    if (!this.#peer) void this.#discovery.startDiscovery()
  }

  async requestDevicePairing(ip: string): Promise<void> {
    const device = this.#discovery.find(ip)
    if (!device || this.#pairing.step === 'pairing') return
    const { signal } = this.#beginAttempt()
    const { name } = device
    const both = { ...noPairing, targetDeviceName: name, pairingDevice: name, pairingIp: ip }
    const waiting = { ...both, step: 'pairing', statusMessage: S.pairingVerifying } as const
    this.#updatePairing(waiting)
    const key = new KeyExchange()
    let confirmation: Promise<void> | undefined
    const showDigits = (digits: string) => {
      if (signal.aborted) return
      confirmation = this.#untilPairingConfirmed()
      this.#updatePairing({ ...waiting, digits })
    }
    const asker = { self: this.self, ip: this.ip, key, signal, showDigits }
    const publicKey = await sendBidirectionalPairing(device, asker).catch(() => undefined)
    if (signal.aborted) return
    if (publicKey === undefined) {
      return this.#updatePairing({ ...both, step: 'failed', statusMessage: S.pairingFailed })
    }
    // Wait until the user confirms the pairing. Another device could have the same name as the right one and accept the request
    // at once.
    const comparesDigits = confirmation !== undefined
    confirmation ??= this.#untilPairingConfirmed()
    const statusMessage = S.confirmCorrectDeviceHint
    this.#updatePairing({ ...this.#pairing, statusMessage, isUnverified: !comparesDigits })
    await confirmation
    if (signal.aborted) return
    this.#pairWith(device, key, publicKey, { canDecrypt: comparesDigits })
    this.#updatePairing({ ...both, step: 'succeeded', statusMessage: S.pairingSucceededBothWays })
    // The other device shows the digits of the pairing until it receives this signed request.
    await this.#pingPeer().catch(() => {})
  }

  confirmPairing(digits: string | null): void {
    if (digits === this.#pairing.digits) this.#onPairingConfirmed()
  }

  #untilPairingConfirmed(): Promise<void> {
    return new Promise((resolve) => {
      this.#onPairingConfirmed = resolve
    })
  }

  /** Forgets the paired device, or cancels the attempt to pair. */
  clearPairing(): void {
    this.#beginAttempt()
    this.#updatePairing(noPairing)
    this.searchDevices()
  }

  /**
   * Accepts or refuses the pairing request of another device, as the user has chosen. Returns a message for the user about the
   * result.
   */
  handlePairing(requestId: string, approve: boolean): string {
    const answered = this.pairings.respondToPairingRequest(requestId, approve)
    const { name: pairingDevice = null, ip: pairingIp = null } = answered?.device ?? {}
    const isPaired = answered?.status === 'approved'
    if (isPaired) {
      this.#beginAttempt()
      // App versions that don't compare digits can't open encrypted snapshots either.
      const comparesDigits = Boolean(answered.digits)
      const options = { canDecrypt: comparesDigits, isUnconfirmed: comparesDigits }
      this.#pairWith(answered.device, answered.key, answered.publicKey, options)
    }
    const statusMessage = !answered
      ? S.pairingRequestExpired
      : isPaired
        ? S.pairingSuccessToast
        : S.pairingDeniedToast
    const step = isPaired ? 'succeeded' : 'failed'
    // The digits of the pairing stay visible, because the user of the other device may still have to compare them.
    const digits = (isPaired && answered.digits) || null
    // Refusing a request must not change an existing pairing, nor an attempt to pair with another device.
    if (isPaired || this.#pairing.step === 'none') {
      this.#updatePairing({ ...noPairing, step, statusMessage, pairingDevice, pairingIp, digits })
    } else this.#reportStatus()
    return digits ? S.pairingVerifying : statusMessage
  }

  addDevice(device: NetworkDevice): void {
    this.#discovery.addDevice(device)
  }

  peerChanged(): void {
    this.#reportStatus()
  }

  /**
   * Whether this device has sent a pairing request to that one, and its own request has priority. If both users ask at the same
   * time, they would otherwise compare the digits of two different requests.
   */
  isAsking({ ip, deviceId }: NetworkDevice): boolean {
    const { step, pairingIp } = this.#pairing
    return step === 'pairing' && pairingIp === ip && this.#fingerprint > deviceId
  }

  showRequest(request: StoredPairingRequest): void {
    // The paired device asks for a new pairing, so it has restarted, and its sync will never end. The progress view of that
    // sync would hide the pairing request.
    if (this.#peer?.hasAddress(request.device.ip)) this.pairedDeviceSync.stop()
    this.#reportStatus()
    setTimeout(() => this.#reportStatus(), this.pairings.remainingSeconds(request) * 1000 + 1000).unref()
  }

  /** `publicKey` is that of the other device. It is empty or null if that device has none. */
  #pairWith(
    device: NetworkDevice,
    key: KeyExchange,
    publicKey: string | null,
    options: PairedDeviceOptions,
  ): void {
    const secret = publicKey ? key.secretWith(publicKey) : undefined
    this.#peer = new PairedDevice(device, this.self, secret, options)
  }

  /**
   * Starts a new attempt to pair. Cancels the previous one and forgets the paired device, because there is only one at a time.
   */
  #beginAttempt(): AbortController {
    this.#attempt.abort()
    this.#attempt = new AbortController()
    this.#peer = undefined
    return this.#attempt
  }

  #restartStopTimer(): void {
    clearTimeout(this.#stopTimer)
    this.#stopTimer = setTimeout(() => {
      if (this.pairedDeviceSync.transfer && this.#unattendedTime < maxTransferTime) this.#restartStopTimer()
      else this.stopServer()
    }, pageTimeout).unref()
  }

  async #updateAddress(): Promise<void> {
    const ip = await LocalIpHelper.getPreferredLocalIp()
    if (!this.#stopTimer) return
    this.#updateServer({ ip })
    // Tell the paired device the new address of this one. It may be downloading this diary and would keep using the old
    // address.
    if (ip) await this.#pingPeer()
  }

  /**
   * Sends the paired device a signed request. From it, that device learns the address of this one, and that the user here has
   * confirmed the pairing.
   */
  async #pingPeer(): Promise<void> {
    const path = `/ping?from=${this.ip}`
    const { peer } = this
    if (peer) await requestPeer(peer.url(path), { headers: peer.headers('GET', path) })
  }

  #updateServer(change: Partial<ServerStatus>): void {
    this.#serverStatus = { ...this.#serverStatus, ...change }
    this.#reportStatus()
  }

  #updatePairing(pairing: LocalNetworkPairingStatus): void {
    this.#pairing = pairing
    this.#reportStatus()
  }

  #reportStatus(): void {
    this.#parts.changed(this.status)
  }
}
