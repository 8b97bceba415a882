import type { Instant } from '#common/time/instant.ts'

/** Direction of a transfer between two devices, as seen from this device: `pull` receives data, `push` sends it. */
export type LocalNetworkSyncType = 'pull' | 'push' | 'pullAndPush'

/** Another device in the local network that can be reached now. */
export interface NetworkDevice {
  readonly name: string
  readonly ip: string
  readonly port: number
  /** Id of the other device. The id changes each time the app is started there. */
  readonly deviceId: string
}

/** State of the server by which other devices in the local network can find this device. */
export interface ServerStatus {
  /** Name under which other devices see this device. */
  readonly name: string
  readonly isRunning: boolean
  /** Whether this device receives the messages by which other devices search for it. */
  readonly isUdpRunning: boolean
  /** Whether this device accepts requests from other devices. */
  readonly isHttpRunning: boolean
  /** IP address of this device, or null if it has no network. */
  readonly ip: string | null
  /** Why other devices can't find this device, as one line for the user. Null if there is no problem. */
  readonly problem: string | null
}

export interface DeviceDiscoveryStatus {
  readonly isScanning: boolean
  readonly discoveredDevices: readonly NetworkDevice[]
}

/** State of the latest attempt to pair this device with another one. */
export interface LocalNetworkPairingStatus {
  readonly step: 'none' | 'pairing' | 'succeeded' | 'failed'
  /** State of the pairing as one line for the user, in their language. */
  readonly statusMessage: string | null
  /** Name of the device to which this device has sent a pairing request. */
  readonly targetDeviceName: string | null
  /** Name of the other device in the pairing, whichever side has sent the request. */
  readonly pairingDevice: string | null
  /** IP address of the other device in the pairing. Its name isn't enough, because several devices can have the same name. */
  readonly pairingIp: string | null
  /**
   * Six digits that the other device shows too, as long as the users can compare them. Null if the other device can't show any.
   */
  readonly digits: string | null
  /**
   * Whether the pairing request of this device was accepted by a device that can't show digits. It may be a stranger's device
   * with the same name, so the user must confirm that they have accepted the request there.
   */
  readonly isUnverified: boolean
}

/** A request from another device to be paired with this one. The user must accept or reject it. */
export interface ReceivedPairingRequest {
  readonly requestId: string
  readonly name: string
  readonly ip: string
  /**
   * Six digits that the other device shows too, so that the users can compare them. Null if the other device can't show any.
   */
  readonly digits: string | null
  /** Time at which the pairing request expires. */
  readonly until: Instant
}

/** A running transfer of the diary between this device and another one. */
export interface LocalNetworkTransfer {
  /**
   * Direction of the transfer: `push` if the other device receives the diary of this device, `pull` if this device receives the
   * other's.
   */
  readonly type: 'pull' | 'push'
  /** Name of the other device in the transfer. */
  readonly otherDevice: string
  /** Speed of the transfer, such as "4.6 MB/s". Empty while no data arrives. */
  readonly speed: string
}

/** Everything that pages show about this device and other devices in the local network. */
export interface LocalNetworkStatus {
  readonly server: ServerStatus
  readonly discovery: DeviceDiscoveryStatus
  readonly pairing: LocalNetworkPairingStatus
  /** Pairing requests from other devices, in the order in which the user answers them. */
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
