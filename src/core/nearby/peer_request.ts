import type { IncomingMessage, ServerResponse } from 'node:http'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import type { Self } from './discovery_messages.ts'
import type { PairedDevice } from './paired_device.ts'
import type { PairedDeviceSync } from './paired_device_sync.ts'
import type { PairingManager, StoredPairingRequest } from './received_pairing_requests.ts'

/** What the paired device can read of the diary. */
export interface PeerReadAccess {
  /** Writes a snapshot of the entries into a new folder and returns the path of the file. */
  pack(password: string | undefined): Promise<string>
  files(): Promise<readonly SyncFile[]>
  /** Returns the real path of a media file, or undefined if it isn't in the media folder. */
  fileOf(path: string): Promise<string | undefined>
}

/** What the handlers for requests of other devices need to know about this device. */
export interface HostDevice {
  readonly self: Self
  readonly ip: string
  readonly deviceId: string
  readonly pairings: PairingManager
  readonly diary: PeerReadAccess
  readonly peer: PairedDevice | undefined
  addDevice(device: NetworkDevice): void
  /** Called when the paired device has a new address, or when its user has compared the digits. */
  peerChanged(): void
  /** Whether the diary is locked. Then pairing requests are refused, because nobody could answer them. */
  readonly isLocked: boolean
  /** Whether this device has sent a pairing request to that one, and its own request has priority. */
  isAsking(device: NetworkDevice): boolean
  /** Whether the paired device may download the entries. It may download media files as long as the server runs. */
  readonly sharesEntries: boolean
  showRequest(request: StoredPairingRequest): void
  readonly pairedDeviceSync: PairedDeviceSync
}

/** HTTP response to another device. */
export type Reply = readonly [status: number, body?: string | object]

/** An HTTP request of another device, with all that its handler needs. */
export interface PeerRequest {
  readonly host: HostDevice
  readonly request: IncomingMessage
  readonly response: ServerResponse
  readonly path: string
  readonly query: URLSearchParams
  readonly from: string
}

/** Reads the body of a request. Throws if it is too long, because any device may have sent it. */
export async function readBody(request: IncomingMessage): Promise<string> {
  let text = ''
  for await (const chunk of request.setEncoding('utf8')) {
    text += chunk
    if (text.length > 10_000) throw new Error('The request body is too long')
  }
  return text
}
