import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { DiscoveryProtocol } from './discovery_messages.ts'
import { localIsoTime } from './local_iso_time.ts'
import { NumericComparison } from './numeric_comparison.ts'
import { type PeerRequest, type Reply, readBody } from './peer_request.ts'
import { sendFile, sendFileList } from './send_diary.ts'

interface Route {
  readonly method: 'GET' | 'POST'
  matches(path: string): boolean
  /** Whether only the paired device may send this request. */
  readonly isPrivate?: true
  /** Response to the other device if the handler throws. */
  readonly failure: Reply
  /** Handles a request and returns the response. Returns undefined if it has already written the response itself. */
  handle(peerRequest: PeerRequest): Promise<Reply | undefined> | Reply
}

interface Group {
  matches(path: string): boolean
  readonly notFound: string
  readonly routes: readonly Route[]
}

const endsWith = (end: string) => (path: string) => path.endsWith(end)
const contains = (part: string) => (path: string) => path.includes(part)

/**
 * All requests that other devices can send. The first group that matches the path is responsible: if none of its routes
 * matches, the response is 404.
 */
export const routeGroups: readonly Group[] = [
  {
    matches: (path) => path.startsWith('api/localsend/v2/'),
    notFound: 'LocalSend API endpoint not found',
    routes: [
      { method: 'GET', matches: endsWith('info'), failure: [400, 'Bad Request'], handle: sendInfo },
      { method: 'POST', matches: endsWith('register'), failure: [400, 'Bad Request'], handle: register },
    ],
  },
  {
    matches: contains('pairing/'),
    notFound: 'Pairing endpoint not found',
    routes: [
      {
        method: 'POST',
        matches: endsWith('pairing/request'),
        failure: [400, 'Invalid request format'],
        handle: receivePairingRequest,
      },
      {
        method: 'GET',
        matches: contains('pairing/status'),
        failure: [500, 'Internal server error'],
        handle: sendPairingStatus,
      },
    ],
  },
  {
    matches: (path) => path.endsWith('files') || path.includes('download') || path.includes('delete/'),
    notFound: 'File operation endpoint not found',
    routes: [
      {
        method: 'GET',
        matches: endsWith('files'),
        isPrivate: true,
        failure: [500, 'Failed to get file list'],
        handle: sendFileList,
      },
      {
        method: 'GET',
        matches: contains('download'),
        isPrivate: true,
        failure: [500, 'File download failed'],
        handle: sendFile,
      },
    ],
  },
  {
    matches: endsWith('ping'),
    notFound: 'System endpoint not found',
    routes: [
      { method: 'GET', matches: endsWith('ping'), failure: [500, 'Ping handler error'], handle: ping },
    ],
  },
  {
    matches: endsWith('nowYouToPull'),
    notFound: 'System endpoint not found',
    routes: [
      {
        method: 'GET',
        matches: endsWith('nowYouToPull'),
        isPrivate: true,
        failure: [500, 'error: it syncs already'],
        handle({ host }) {
          host.pairedDeviceSync.pullOnRequest()
          return [200, { status: 'ok', timestamp: localIsoTime() }]
        },
      },
    ],
  },
  {
    matches: (path) => path.endsWith('syncStart') || path.endsWith('syncStop'),
    notFound: 'Sync status endpoint not found',
    routes: [
      {
        method: 'POST',
        matches: endsWith('syncStart'),
        isPrivate: true,
        failure: [500, 'error: it can’t begin'],
        handle({ host }) {
          host.pairedDeviceSync.handleRemoteStart()
          return [200, { status: 'ok', message: '同步已开始', timestamp: localIsoTime() }]
        },
      },
      {
        method: 'POST',
        matches: endsWith('syncStop'),
        isPrivate: true,
        failure: [500, 'error: it can’t end'],
        async handle({ host, request }) {
          const said = tryParseJson(await readBody(request))
          // Most devices don't send `succeeded`. Then the sync counts as successful.
          await host.pairedDeviceSync.handleRemoteStop(!isJsonObject(said) || said.succeeded !== false)
          return [200, { status: 'ok', message: '同步已结束', timestamp: localIsoTime() }]
        },
      },
    ],
  },
]

const selfDiscovered: Reply = [412, 'Self-discovered']

function sendInfo({ host: { self }, query }: PeerRequest): Reply {
  if (query.get('fingerprint') === self.fingerprint) return selfDiscovered
  return [200, DiscoveryProtocol.createInfoResponse(self)]
}

async function register({ host, request, from }: PeerRequest): Promise<Reply> {
  const message = tryParseJson(await readBody(request))
  if (!isJsonObject(message)) return [400, 'Bad Request']
  const { fingerprint = '' } = message
  if (typeof fingerprint !== 'string') return [400, 'Bad Request']
  if (fingerprint === host.self.fingerprint) return selfDiscovered
  const device = DiscoveryProtocol.parseDiscoveryMessage(message, from)
  if (device) host.addDevice(device)
  return [200, DiscoveryProtocol.createInfoResponse(host.self)]
}

async function receivePairingRequest({ host, request, from }: PeerRequest): Promise<Reply> {
  if (host.isLocked) return [403]
  const pairingRequest = host.pairings.addPairingRequest(await readBody(request), from)
  if (!pairingRequest) return [400, 'Invalid request format']
  const { id: requestId, device, key, digits } = pairingRequest
  if (digits === null && host.isAsking(device)) return [409]
  // The user sees the pairing request only when there are digits to compare. For them, the other device must send its nonce
  // first.
  if (digits === null) return [200, { requestId, commitment: NumericComparison.commitmentTo(key.publicKey) }]
  if (!pairingRequest.isReverse) host.showRequest(pairingRequest)
  return [200, { requestId }]
}

function sendPairingStatus({ host, path, query }: PeerRequest): Reply {
  const id = path.split('/')[2]
  if (id === undefined) throw new Error('The path contains no request id')
  const known = host.pairings.find(id)
  if (!known) return [404, 'Pairing request not found']
  const nonce = query.get('nonce')
  const pairingRequest = nonce ? host.pairings.compareDigits(known, nonce) : known
  if (pairingRequest !== known) host.showRequest(pairingRequest)
  const { status, responseMessage: message, publicKey, key, digits } = pairingRequest
  const token = digits || status === 'approved' ? (publicKey ? key.publicKey : '') : null
  return [200, { status, message, token, remainingSeconds: host.pairings.remainingSeconds(pairingRequest) }]
}

function ping({ host, request, query, from }: PeerRequest): Reply {
  const { self, ip, deviceId, peer } = host
  const { alias, fingerprint } = self
  // The paired device sends this request when it has a new address, or when its user has compared the digits. `isSenderOf`
  // checks the signature and stores the address. The signature covers the address, so nobody can use this request from another
  // one.
  if (query.get('from') === from && peer?.isSenderOf(request)) host.peerChanged()
  return [200, { status: 'ok', server: alias, ip, deviceId, alias, fingerprint, timestamp: localIsoTime() }]
}
