import type { IncomingMessage, ServerResponse } from 'node:http'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import type { Self } from './discovery_protocol.ts'
import type { LocalNetworkTransfers } from './local_network_transfers.ts'
import type { KnownRequest, PairingManager } from './pairing_manager.ts'
import type { Peer } from './peer.ts'

/** The diary, as far as a paired device sees it. */
export interface SharedDiary {
  /** Writes a snapshot into a folder of its own, and answers the file's path. */
  pack(password: string | undefined): Promise<string>
  files(): Promise<readonly SyncFile[]>
  /** The real path of a file of the diary's media; none outside of them. */
  fileOf(path: string): Promise<string | undefined>
}

/** The device that has its door open. */
export interface Host {
  readonly self: Self
  readonly ip: string
  readonly deviceId: string
  readonly pairings: PairingManager
  readonly diary: SharedDiary
  readonly peer: Peer | undefined
  met(device: NetworkDevice): void
  /** Whether the diary is locked: nobody answers over a locked screen. */
  readonly isLocked: boolean
  /** Whether this device asks that one for a pairing, and its request is the one that counts. */
  isAsking(device: NetworkDevice): boolean
  /** Whether the paired device may fetch the entries. Files of the run under way are always allowed. */
  readonly sharesEntries: boolean
  /** Asks the person. */
  asked(request: KnownRequest): void
  readonly transfers: LocalNetworkTransfers
}

/** What another device gets. */
export type Reply = readonly [status: number, body?: string | object]

/** Another device at the door. */
export interface PeerRequest {
  readonly host: Host
  readonly request: IncomingMessage
  readonly response: ServerResponse
  readonly path: string
  readonly query: URLSearchParams
  readonly from: string
}

/** Reads what a device says. It is always short, and anybody may be speaking. */
export async function readBody(request: IncomingMessage): Promise<string> {
  let said = ''
  for await (const piece of request.setEncoding('utf8')) {
    said += piece
    if (said.length > 10_000) throw new Error('It says too much')
  }
  return said
}
