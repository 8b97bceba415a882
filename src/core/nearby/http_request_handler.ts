import { createReadStream } from 'node:fs'
import { rm, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { isIP } from 'node:net'
import { basename, dirname } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { formatBytes } from '#common/files/format_bytes.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'
import type { NetworkDevice } from '#common/records/nearby/local_network_status.ts'
import { SyncFile } from '#common/records/sync/sync_file.ts'
import { S } from '#common/texts/s.ts'
import { inPieces } from '#core/jobs/in_pieces.ts'
import { DiscoveryProtocol, type Self } from './discovery_protocol.ts'
import type { LocalNetworkTransfers } from './local_network_transfers.ts'
import { isoTime } from './pairing_client.ts'
import type { KnownRequest, PairingManager } from './pairing_manager.ts'
import type { Peer } from './peer.ts'

/** A device that takes nothing for so long has gone, and what it was sent must not wait for it. */
const silence = 30_000

/** The diary, as far as a paired device sees it. */
export interface SharedDiary {
  /** Writes a snapshot into a folder of its own, and answers the file's path. */
  pack(): Promise<string>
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
  /** This device's half of a secret. */
  readonly half: string
  readonly peer: Peer | undefined
  met(device: NetworkDevice): void
  /** Nobody answers over a locked screen. */
  readonly isLocked: boolean
  /** The person is to be asked. */
  asked(request: KnownRequest): void
  readonly transfers: LocalNetworkTransfers
}

type Reply = readonly [status: number, body?: string | object]

interface Visit {
  readonly host: Host
  readonly request: IncomingMessage
  readonly response: ServerResponse
  readonly path: string
  readonly query: URLSearchParams
  readonly from: string
}

interface Route {
  readonly method: 'GET' | 'POST'
  takes(path: string): boolean
  /** For the paired device alone. */
  readonly isPrivate?: true
  /** What it says when it can't answer. */
  readonly failure: Reply
  /** Nothing when it has answered by itself. */
  answer(visit: Visit): Promise<Reply | undefined> | Reply
}

interface Group {
  takes(path: string): boolean
  readonly notFound: string
  readonly routes: readonly Route[]
}

const endsWith = (end: string) => (path: string) => path.endsWith(end)
const contains = (part: string) => (path: string) => path.includes(part)

/** What other devices may ask for. The first group that takes a path answers it, if only that there is nothing. */
const groups: readonly Group[] = [
  {
    takes: (path) => path.startsWith('api/localsend/v2/'),
    notFound: 'LocalSend API endpoint not found',
    routes: [
      { method: 'GET', takes: endsWith('info'), failure: [400, 'Bad Request'], answer: tellInfo },
      { method: 'POST', takes: endsWith('register'), failure: [400, 'Bad Request'], answer: register },
    ],
  },
  {
    takes: contains('pairing/'),
    notFound: 'Pairing endpoint not found',
    routes: [
      {
        method: 'POST',
        takes: endsWith('pairing/request'),
        failure: [400, 'Invalid request format'],
        answer: takePairingRequest,
      },
      {
        method: 'GET',
        takes: contains('pairing/status'),
        failure: [500, 'Internal server error'],
        answer: tellPairingStatus,
      },
    ],
  },
  {
    takes: (path) => path.endsWith('files') || path.includes('download') || path.includes('delete/'),
    notFound: 'File operation endpoint not found',
    routes: [
      {
        method: 'GET',
        takes: endsWith('files'),
        isPrivate: true,
        failure: [500, 'Failed to get file list'],
        answer: listFiles,
      },
      {
        method: 'GET',
        takes: contains('download'),
        isPrivate: true,
        failure: [500, 'File download failed'],
        answer: sendFile,
      },
    ],
  },
  {
    takes: endsWith('ping'),
    notFound: 'System endpoint not found',
    routes: [{ method: 'GET', takes: endsWith('ping'), failure: [500, 'Ping handler error'], answer: ping }],
  },
  {
    takes: endsWith('nowYouToPull'),
    notFound: 'System endpoint not found',
    routes: [
      {
        method: 'GET',
        takes: endsWith('nowYouToPull'),
        isPrivate: true,
        failure: [500, 'error: it syncs already'],
        answer({ host }) {
          host.transfers.askedToPull()
          return [200, { status: 'ok', timestamp: isoTime() }]
        },
      },
    ],
  },
  {
    takes: (path) => path.endsWith('syncStart') || path.endsWith('syncStop'),
    notFound: 'Sync status endpoint not found',
    routes: [
      {
        method: 'POST',
        takes: endsWith('syncStart'),
        isPrivate: true,
        failure: [500, 'error: it can’t begin'],
        answer({ host }) {
          host.transfers.remoteStarts()
          return [200, { status: 'ok', message: '同步已开始', timestamp: isoTime() }]
        },
      },
      {
        method: 'POST',
        takes: endsWith('syncStop'),
        isPrivate: true,
        failure: [500, 'error: it can’t end'],
        async answer({ host, request }) {
          const said = parsed(await read(request))
          // Most devices only say that it is over.
          await host.transfers.remoteStops(!isJsonObject(said) || said.succeeded !== false)
          return [200, { status: 'ok', message: '同步已结束', timestamp: isoTime() }]
        },
      },
    ],
  },
]

const freeForAll = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST, OPTIONS',
  'Access-Control-Allow-Headers': 'Content-Type',
}

/** Answers another device of the network. Only the paired one comes further than the door. */
export async function handleRequest(
  request: IncomingMessage,
  response: ServerResponse,
  host: Host,
): Promise<void> {
  // A page of the web that is open on the paired device has its address, too. It can read what it gets only under a name
  // of its own.
  if (!isIP(request.headers.host?.split(':')[0] ?? '')) return reply(response, [403])
  if (request.method === 'OPTIONS') return void response.writeHead(200, freeForAll).end()
  const { pathname, searchParams: query } = new URL(request.url ?? '/', 'http://device')
  const path = pathname.slice(1)
  const group = groups.find(({ takes }) => takes(path))
  const route = group?.routes.find(({ method, takes }) => method === request.method && takes(path))
  if (!route) return reply(response, [404, group?.notFound ?? 'Not found'])
  if (route.isPrivate) {
    if (!host.peer?.hasSent(request)) return reply(response, [403])
    host.transfers.serves(response)
  }
  const from = request.socket.remoteAddress ?? ''
  try {
    const answer = await route.answer({ host, request, response, path, query, from })
    if (answer) reply(response, answer)
  } catch {
    if (response.headersSent) response.destroy()
    else reply(response, route.failure)
  }
}

const itself: Reply = [412, 'Self-discovered']

function tellInfo({ host: { self }, query }: Visit): Reply {
  if (query.get('fingerprint') === self.fingerprint) return itself
  return [200, DiscoveryProtocol.createInfoResponse(self)]
}

async function register({ host, request, from }: Visit): Promise<Reply> {
  const message = parsed(await read(request))
  if (!isJsonObject(message)) return [400, 'Bad Request']
  const { fingerprint = '' } = message
  if (typeof fingerprint !== 'string') return [400, 'Bad Request']
  if (fingerprint === host.self.fingerprint) return itself
  const device = DiscoveryProtocol.parseDiscoveryMessage(message, from)
  if (device) host.met(device)
  return [200, DiscoveryProtocol.createInfoResponse(host.self)]
}

async function takePairingRequest({ host, request, from }: Visit): Promise<Reply> {
  if (host.isLocked) return [403]
  const asked = host.pairings.addPairingRequest(await read(request), from)
  if (!asked) return [400, 'Invalid request format']
  if (!asked.isReverse) host.asked(asked)
  return [200, { requestId: asked.id }]
}

function tellPairingStatus({ host, path }: Visit): Reply {
  const id = path.split('/')[2]
  if (id === undefined) throw new Error('It names no request')
  const asked = host.pairings.find(id)
  if (!asked) return [404, 'Pairing request not found']
  const { status, responseMessage: message, half } = asked
  const token = status === 'approved' ? (half ? host.half : '') : null
  return [200, { status, message, token, remainingSeconds: host.pairings.remainingSeconds(asked) }]
}

/** Written in pieces, since there can be fifty thousand. */
async function listFiles({ host, response }: Visit): Promise<undefined> {
  const texts: string[] = []
  await inPieces(await host.diary.files(), ({ path, name, size, createTime }) => {
    const file = { path: path.replaceAll('\\', '/'), name, size, createTime }
    texts.push(JSON.stringify({ ...file, local: false, isDir: false, isAliDriver: false }))
  })
  response.writeHead(200, { 'Content-Type': 'application/json' })
  response.end(`[${texts.join(',')}]`)
}

async function sendFile({ host, response, query }: Visit): Promise<Reply | undefined> {
  // It travels encoded twice.
  const path = decodeURIComponent(query.get('filePath') ?? '')
  const snapshot = path === SyncFile.localSendDatabaseFile.path ? await host.diary.pack() : undefined
  try {
    const file = snapshot ?? (await host.diary.fileOf(path))
    const found = file === undefined ? undefined : await stat(file).catch(() => undefined)
    if (!file || !found?.isFile()) return [404, 'File not found']
    host.transfers.sends(S.logSends(basename(file), formatBytes(found.size).replace(' ', '')))
    response.writeHead(200, {
      'Content-Type': 'application/octet-stream',
      'Content-Length': found.size,
      'Cache-Control': 'no-cache',
      'Accept-Ranges': 'bytes',
      'Content-Disposition': `attachment; filename="${encodeURIComponent(basename(file))}"`,
    })
    response.setTimeout(silence, () => response.destroy())
    await pipeline(createReadStream(file, { highWaterMark: 1 << 18 }), response)
    return
  } finally {
    if (snapshot) await rm(dirname(snapshot), { recursive: true, force: true })
  }
}

function ping({ host: { self, ip, deviceId } }: Visit): Reply {
  const { alias, fingerprint } = self
  return [200, { status: 'ok', server: alias, ip, deviceId, alias, fingerprint, timestamp: isoTime() }]
}

/** Whatever a device says is short, and anybody may be speaking. */
async function read(request: IncomingMessage): Promise<string> {
  let said = ''
  for await (const piece of request.setEncoding('utf8')) {
    said += piece
    if (said.length > 10_000) throw new Error('It says too much')
  }
  return said
}

function reply(response: ServerResponse, [status, body = '']: Reply): void {
  const isText = typeof body === 'string'
  response.writeHead(status, { 'Content-Type': isText ? 'text/plain; charset=utf-8' : 'application/json' })
  response.end(isText ? body : JSON.stringify(body))
}
