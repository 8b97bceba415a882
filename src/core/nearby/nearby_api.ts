import type { LocalNetworkStatus, LocalNetworkSyncType } from '#common/records/nearby/local_network_status.ts'

/**
 * The way from one device to another in the same network, without any place between. `nearbyChanged` tells each change of
 * its state. How a sync ends is told by the job `syncJob`.
 */
export interface NearbyApi {
  status(): LocalNetworkStatus

  /**
   * Lets other devices find this one, and looks for them. It is to be called again every half minute as long as the person
   * has the page open: a while after the last call nobody gets an answer any more.
   */
  startServer(): Promise<void>
  stopServer(): void

  searchDevices(): void

  /** Asks the person of another device; `pairing` tells what comes of it. */
  requestDevicePairing(ip: string): void
  /** The person sees the same digits on the device that was asked. Without this word it isn't let in. */
  confirmDigits(digits: string): void
  /** Forgets the paired device, or the attempt. */
  clearPairing(): void

  /** The person has answered another device's request. Answers in one line what has come of it. */
  handlePairing(requestId: string, approve: boolean): string

  /** Begins a sync with the paired device, or answers in one line what keeps it from beginning. */
  startLocalNetworkSync(type: LocalNetworkSyncType): Promise<string | null>
}
