import type { Millis } from '#common/time/millis.ts'

/** Which way the diary goes, as seen from this device. */
export type LocalNetworkSyncType = 'pull' | 'push' | 'pullAndPush'

/** Another device in the same network that has its door open, too. */
export interface NetworkDevice {
  readonly name: string
  readonly ip: string
  readonly port: number
  /** Another one each time when the diary starts there. */
  readonly deviceId: string
}

/** Whether others can find this device. */
export interface ServerStatus {
  /** What others see of this device. */
  readonly name: string
  readonly isRunning: boolean
  /** It hears who calls out in the network. */
  readonly isUdpRunning: boolean
  /** It answers who comes to its address. */
  readonly isHttpRunning: boolean
  /** Null where there is no network. */
  readonly ip: string | null
  /** What keeps others from finding it, in one line for the person. */
  readonly problem: string | null
}

export interface DeviceDiscoveryStatus {
  readonly isScanning: boolean
  readonly discoveredDevices: readonly NetworkDevice[]
}

/** How the pairing stands that was tried last. */
export interface LocalNetworkPairingStatus {
  readonly step: 'none' | 'pairing' | 'succeeded' | 'failed'
  /** One line for the person, in their language. */
  readonly statusMessage: string | null
  /** The name of the device that this one has asked. */
  readonly targetDeviceName: string | null
  /** The name of the other device, whoever has asked. */
  readonly pairingDevice: string | null
  /** Its address: several may have the same name. */
  readonly pairingIp: string | null
  /** Six digits that the other device shows too, as long as people may compare them. Null where it can't. */
  readonly digits: string | null
}

/** The person of this device is asked whether another one may come in. */
export interface ReceivedPairingRequest {
  readonly requestId: string
  readonly name: string
  readonly ip: string
  /** Six digits that the other device shows too. Null where it can't. */
  readonly digits: string | null
  /** Then it is too late to answer. */
  readonly until: Millis
}

/** A diary goes from one device to the other. */
export interface LocalNetworkTransfer {
  /** Push where the other device takes over the diary of this one. */
  readonly type: 'pull' | 'push'
  /** Its name. */
  readonly otherDevice: string
  /** As "4.6 MB/s"; empty while nothing comes. */
  readonly speed: string
}

/** All that pages show of the devices nearby. */
export interface LocalNetworkStatus {
  readonly server: ServerStatus
  readonly discovery: DeviceDiscoveryStatus
  readonly pairing: LocalNetworkPairingStatus
  /** The first one has to be answered first. */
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
}

export const closedLocalNetwork: LocalNetworkStatus = {
  server: { name: '', isRunning: false, isUdpRunning: false, isHttpRunning: false, ip: null, problem: null },
  discovery: { isScanning: false, discoveredDevices: [] },
  pairing: noPairing,
  requests: [],
  transfer: null,
}
