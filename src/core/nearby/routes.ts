import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { DiscoveryProtocol } from './discovery_protocol.ts'
import { NumericComparison } from './numeric_comparison.ts'
import { isoTime } from './pairing_client.ts'
import { type PeerRequest, type Reply, readBody } from './peer_request.ts'
import { sendFile, sendFileList } from './send_diary.ts'

interface Route {
  readonly method: 'GET' | 'POST'
  takes(path: string): boolean
  /** Only for the paired device. */
  readonly isPrivate?: true
  /** Response if the handler throws. */
  readonly failure: Reply
  /** Returns undefined if the handler has written the response itself. */
  answer(visit: PeerRequest): Promise<Reply | undefined> | Reply
}

interface Group {
  takes(path: string): boolean
  readonly notFound: string
  readonly routes: readonly Route[]
}

const endsWith = (end: string) => (path: string) => path.endsWith(end)
const contains = (part: string) => (path: string) => path.includes(part)

/**
 * All that other devices can request. The first group that matches the path handles the request, even if none of its routes
 * matches.
 */
export const groups: readonly Group[] = [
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
        answer: sendFileList,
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
          const said = tryParseJson(await readBody(request))
          // Most devices don't send `succeeded`.
          await host.transfers.remoteStops(!isJsonObject(said) || said.succeeded !== false)
          return [200, { status: 'ok', message: '同步已结束', timestamp: isoTime() }]
        },
      },
    ],
  },
]

const itself: Reply = [412, 'Self-discovered']

function tellInfo({ host: { self }, query }: PeerRequest): Reply {
  if (query.get('fingerprint') === self.fingerprint) return itself
  return [200, DiscoveryProtocol.createInfoResponse(self)]
}

async function register({ host, request, from }: PeerRequest): Promise<Reply> {
  const message = tryParseJson(await readBody(request))
  if (!isJsonObject(message)) return [400, 'Bad Request']
  const { fingerprint = '' } = message
  if (typeof fingerprint !== 'string') return [400, 'Bad Request']
  if (fingerprint === host.self.fingerprint) return itself
  const device = DiscoveryProtocol.parseDiscoveryMessage(message, from)
  if (device) host.met(device)
  return [200, DiscoveryProtocol.createInfoResponse(host.self)]
}

async function takePairingRequest({ host, request, from }: PeerRequest): Promise<Reply> {
  if (host.isLocked) return [403]
  const asked = host.pairings.addPairingRequest(await readBody(request), from)
  if (!asked) return [400, 'Invalid request format']
  const { id: requestId, device, key, digits } = asked
  if (digits === null && host.isAsking(device)) return [409]
  // The user is asked once there are digits to compare.
  if (digits === null) return [200, { requestId, commitment: NumericComparison.commitmentTo(key.text) }]
  if (!asked.isReverse) host.asked(asked)
  return [200, { requestId }]
}

function tellPairingStatus({ host, path, query }: PeerRequest): Reply {
  const id = path.split('/')[2]
  if (id === undefined) throw new Error('It names no request')
  const known = host.pairings.find(id)
  if (!known) return [404, 'Pairing request not found']
  const nonce = query.get('nonce')
  const asked = nonce ? host.pairings.compareDigits(known, nonce) : known
  if (asked !== known) host.asked(asked)
  const { status, responseMessage: message, half, key, digits } = asked
  const token = digits || status === 'approved' ? (half ? key.text : '') : null
  return [200, { status, message, token, remainingSeconds: host.pairings.remainingSeconds(asked) }]
}

function ping({ host, request, query, from }: PeerRequest): Reply {
  const { self, ip, deviceId, peer } = host
  const { alias, fingerprint } = self
  // The paired device has a new address. `hasSent` checks the signature and stores the address. The signature covers the
  // address, so nobody can use this request from another one.
  if (query.get('from') === from) peer?.hasSent(request)
  return [200, { status: 'ok', server: alias, ip, deviceId, alias, fingerprint, timestamp: isoTime() }]
}
