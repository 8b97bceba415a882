import type { LocalNetworkStatus, LocalNetworkSyncType } from '#common/records/nearby/local_network_status.ts'

/**
 * Syncs with another device in the same network, directly and without a sync location. The event `nearbyChanged` reports each
 * change of the status. The result of a sync is in the job `syncJob`.
 */
export interface NearbyApi {
  status(): LocalNetworkStatus

  /**
   * Makes this device visible to others and searches for them. The page must call this every 30 seconds while it is open.
   * Otherwise the server stops after a while.
   */
  startServer(): Promise<void>
  stopServer(): void

  searchDevices(): void

  /** Sends a pairing request to another device. The result appears in the field `pairing` of the status. */
  requestDevicePairing(ip: string): void
  /**
   * Confirms that the other device shows the same digits. With null, confirms that the user has accepted the request there, if
   * that device can't show any. Without this call it isn't paired.
   */
  confirmPairing(digits: string | null): void
  /** Forgets the paired device, or cancels the attempt to pair. */
  clearPairing(): void

  /** Accepts or refuses the pairing request of another device. Returns one line about the result. */
  handlePairing(requestId: string, approve: boolean): string

  /** Starts a sync with the paired device. Returns null, or one line that says why it can't start. */
  startLocalNetworkSync(type: LocalNetworkSyncType): Promise<string | null>
}
