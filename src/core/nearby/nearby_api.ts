import type { LocalNetworkStatus, LocalNetworkSyncType } from '#common/records/nearby/local_network_status.ts'

/**
 * Syncs with another device in the same network, directly and without a server or a shared folder. The event `nearbyChanged`
 * reports each change of the status. The result of a sync is in its job of the kind `syncJobKind`.
 */
export interface NearbyApi {
  status(): LocalNetworkStatus

  /**
   * Makes this device visible to others in the network and searches for them. The page for this must repeat the call every 30
   * seconds while it is open. Otherwise this device becomes invisible again after a while.
   */
  startServer(): Promise<void>
  stopServer(): void

  searchDevices(): void

  /** Sends a pairing request to another device. The result appears in the field `pairing` of the status. */
  requestDevicePairing(ip: string): void
  /**
   * Completes a pairing, after the user has seen that the other device shows the same digits. If that device can't show any,
   * `digits` is null, and the user has confirmed that the request was accepted there.
   */
  confirmPairing(digits: string | null): void
  /** Forgets the paired device, or cancels the attempt to pair. */
  clearPairing(): void

  /** Accepts or refuses the pairing request of another device. Returns a message for the user about the result. */
  handlePairing(requestId: string, approve: boolean): string

  /** Starts a sync with the paired device. Returns null, or a message for the user that says why it can't start. */
  startLocalNetworkSync(type: LocalNetworkSyncType): Promise<string | null>
}
