import type { Instant } from '#common/time/instant.ts'

/** Direction of a transfer, as seen from this device. */
export type LocalNetworkSyncType = 'pull' | 'push' | 'pullAndPush'

/** Another device in the local network that can be reached now. */
export interface NetworkDevice {
  readonly name: string
  readonly ip: string
  readonly port: number
  /** Id of the device. It changes each time the app is started there. */
  readonly deviceId: string
}

/** Whether other devices can find this one. */
export interface ServerStatus {
  /** Name under which others see this device. */
  readonly name: string
  readonly isRunning: boolean
  /** Whether this device receives the search messages of others. */
  readonly isUdpRunning: boolean
  /** Whether this device accepts requests to its address. */
  readonly isHttpRunning: boolean
  /** Address of this device, or null without a network. */
  readonly ip: string | null
  /** Why others can't find this device, as one line for the user, or null. */
  readonly problem: string | null
}

export interface DeviceDiscoveryStatus {
  readonly isScanning: boolean
  readonly discoveredDevices: readonly NetworkDevice[]
}

/** State of the latest attempt to pair. */
export interface LocalNetworkPairingStatus {
  readonly step: 'none' | 'pairing' | 'succeeded' | 'failed'
  /** State of the pairing as one line for the user, in their language. */
  readonly statusMessage: string | null
  /** Name of the device to which this one has sent a request. */
  readonly targetDeviceName: string | null
  /** Name of the other device, whichever side has sent the request. */
  readonly pairingDevice: string | null
  /** Address of the other device. Several devices can have the same name. */
  readonly pairingIp: string | null
  /** Six digits that the other device shows too, as long as the users can compare them. Null if it can't show any. */
  readonly digits: string | null
  /**
   * Whether a device that can't show digits has accepted the request of this one. It may be a stranger's device with the same
   * name, so the user must confirm that they have accepted there.
   */
  readonly isUnverified: boolean
}

/** A request from another device to be paired with this one. The user must accept or reject it. */
export interface ReceivedPairingRequest {
  readonly requestId: string
  readonly name: string
  readonly ip: string
  /** Six digits that the other device shows too. Null if it can't show any. */
  readonly digits: string | null
  /** The request expires at this time. */
  readonly until: Instant
}

/** A running transfer of the diary between two devices. */
export interface LocalNetworkTransfer {
  /** `push` if the other device receives the diary of this one. */
  readonly type: 'pull' | 'push'
  /** Name of the other device. */
  readonly otherDevice: string
  /** Speed of the transfer, such as "4.6 MB/s". Empty while nothing arrives. */
  readonly speed: string
}

/** Everything that pages show about devices in the local network. */
export interface LocalNetworkStatus {
  readonly server: ServerStatus
  readonly discovery: DeviceDiscoveryStatus
  readonly pairing: LocalNetworkPairingStatus
  /** Pairing requests from other devices. The user answers them in this order. */
  readonly requests: readonly ReceivedPairingRequest[]
  readonly transfer: LocalNetworkTransfer | null
}

export const noPairing: LocalNetworkPairingStatus = {
  step: 'none',
  statusMessage: null,
  targetDeviceName: null,
  pairingDevice: null,
  pairingIp: null,
  digits: null,
  isUnverified: false,
}

export const stoppedLocalNetwork: LocalNetworkStatus = {
  server: { name: '', isRunning: false, isUdpRunning: false, isHttpRunning: false, ip: null, problem: null },
  discovery: { isScanning: false, discoveredDevices: [] },
  pairing: noPairing,
  requests: [],
  transfer: null,
}
